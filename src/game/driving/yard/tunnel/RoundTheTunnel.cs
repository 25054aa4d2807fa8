namespace Kestrum;

/// <summary>Notices who has driven once right round: up one wall, over what was the ceiling, and down the other.</summary>
[Needs<MagnetRoad>]
public sealed class RoundTheTunnel : Component, IEveryFrame
{
    /// <summary>In degrees: whoever follows the road that is painted there cuts a corner or two.</summary>
    const float AllRound = 300;

    const float Again = 4; // seconds

    [Handed] readonly GameWorld world = null!;

    public Particles confetti = null!;
    public SoundID? sound;

    /// <summary>For the first time of a visit.</summary>
    public Reward reward = new();

    MagnetRoad road = null!;
    float turned, last;
    double lastTime;
    bool hasPaid;

    /// <summary>Degrees that somebody has come round who was at one place of the wall and is at another.</summary>
    public static float Between(float from, float to) => (to - from + 540) % 360 - 180;

    protected override void OnCreated() => road = Object.Get<MagnetRoad>()!;

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        Vector3 place = Transform.PointToLocal(car.Transform.Position);
        float now = MathF.Atan2(place.X, -place.Y) * (180 / MathF.PI);
        turned = road.HoldAt(place) > 0 ? turned + Between(last, now) : 0;
        last = now;
        if (MathF.Abs(turned) < AllRound) return;
        turned = 0;
        if (Stage.Clock.Seconds - lastTime < Again) return;
        lastTime = Stage.Clock.Seconds;
        Cheer();
    }

    void Cheer()
    {
        confetti.Play();
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        string told = RLM.Translate("tunnel_round");
        News.TellText(hasPaid ? told : $"{told}  {reward.Give(world).Text}");
        hasPaid = true;
    }
}
