namespace Kestrum;

/// <summary>
/// The wheel on the balancer while the player works on it: it rolls to and fro with the weight on its rim, his hand clips that
/// on, and after a miss a run shows that it is not round yet. In the green it stays where he has stopped it.
/// </summary>
public sealed class RollingWheel : Component, IEveryFrame
{
    /// <summary>In degrees: how far it rolls to each side, and half of the weight as one sees it.</summary>
    const float Widest = 95, HalfWeight = 7;

    /// <summary>Until his hand is on the weight, and until it lets go.</summary>
    const float HandArrives = 0.06f, HandStays = 0.13f, HandLeaves = 0.22f;

    /// <summary>In degrees: farther to the left he stops the wheel by its rim, or one would see where his sleeve ends.</summary>
    const float Leftmost = -15;
    const float RunAfterMiss = WeightMinigame.PauseAfterMiss - HandStays, Jumps = 0.007f, JumpsATurn = 5;

    /// <summary>In meters: how far the weight stands off before it is clipped on, and the light lies on the tyre.</summary>
    const float Loose = 0.006f, OnTyre = 0.03f, BeforeTyre = 0.004f;

    /// <summary>Degrees a second at which the machine hums as loud and as high as it can, and how soon one hears that.</summary>
    const float Fast = 900, Hears = 9;
    const float Radians = MathF.PI / 180;

    public Transform shaft = null!, weight = null!, hand = null!;

    /// <summary>The machine throws light onto the tyre: where the weight belongs, and where it was clipped on in vain.</summary>
    public LineView green = null!, miss = null!;
    public SoundID? hum, clip, beep, runsRound, shakes;

    [Handed] readonly IWithSounds world = null!;

    WeightMinigame? game;
    RimOfWheel rim;
    PlayingSound? humming;
    Vector3 shaftAtHome, handAtHome;
    float sinceClip, turned, speed;
    bool wasInGreen;

    public void Begin(WeightMinigame rules, RimOfWheel onShaft)
    {
        (game, rim, sinceClip, speed) = (rules, onShaft, float.PositiveInfinity, 0);
        game.Stopped += ClipOn;
        humming = world.sounds?.Play(hum, loop: true);
        Object.Active = weight.Object.Active = true;
        EveryFrame(0);
    }

    public void End()
    {
        if (game == null) return;
        game.Stopped -= ClipOn;
        game = null;
        humming?.Stop();
        Object.Active = weight.Object.Active = false;
        shaft.LocalPosition = shaftAtHome;
    }

    public void EveryFrame(float seconds)
    {
        if (game == null) return;
        sinceClip += seconds;
        float run = game.isWon ? 0 : Math.Clamp((sinceClip - HandStays) / RunAfterMiss, 0, 1), at = AngleOf(game.At);
        float now = at + 360 * Ease.InOutSine.At(run), jump = Jumps * MathF.Sin(run * MathF.PI) * MathF.Sin(run * JumpsATurn * MathF.Tau);
        shaft.SetLocalPose(shaftAtHome + new Vector3(0, jump, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitX, -now * Radians));
        if (seconds > 0) Hum(MathF.Abs(MathF.IEEERemainder(now - turned, 360)) / seconds, seconds);
        turned = now;

        float pressed = sinceClip < HandStays ? Math.Min(sinceClip / HandArrives, 1) : 1 - Math.Clamp((sinceClip - HandStays) / HandLeaves, 0, 1);
        weight.LocalPosition = new Vector3(rim.Face - (game.IsMoving ? Loose : 0), rim.Radius, 0);
        hand.LocalPosition = Vector3.Lerp(handAtHome, OnRim(MathF.Max(at, Leftmost), rim.Radius, rim.Face), Ease.InOutSine.At(pressed));
        ShowLight();
    }

    protected override void OnCreated() => (shaftAtHome, handAtHome) = (shaft.LocalPosition, hand.LocalPosition);

    void ClipOn(bool inGreen)
    {
        sinceClip = 0;
        world.sounds?.Play(clip, loop: false);
        world.sounds?.Play(inGreen ? runsRound : shakes, loop: false);
    }

    void ShowLight()
    {
        float half = AngleOf(game!.Green + game.halfWeight) - HalfWeight;
        for (int i = 0; i < green.Points.Count; i++) green.Points[i] = OnRim(half * (2f * i / (green.Points.Count - 1) - 1), rim.Radius + OnTyre, rim.Outermost - BeforeTyre);
        bool isInGreen = game.IsInZone();
        green.Brightness = isInGreen ? 2.2f : 1.2f;
        if (isInGreen && !wasInGreen && game.IsMoving) world.sounds?.Play(beep, loop: false);
        wasInGreen = isInGreen;

        miss.Object.Active = game.LastMiss != null;
        if (game.LastMiss is not { } missed) return;
        for (int i = 0; i < miss.Points.Count; i++) miss.Points[i] = OnRim(AngleOf(missed), rim.Radius + OnTyre * (0.5f + i), rim.Outermost - BeforeTyre);
    }

    /// <summary>The faster, the higher.</summary>
    void Hum(float now, float seconds)
    {
        if (humming == null) return;
        speed = float.Lerp(speed, Math.Min(now / Fast, 1), 1 - MathF.Exp(-Hears * seconds));
        (humming.source.Volume, humming.source.Pitch) = (humming.basicVol * (0.3f + 0.7f * speed), humming.basicPitch * (0.6f + 0.8f * speed));
    }

    /// <summary>Heavy things are slow where they turn round, and fastest in the middle.</summary>
    float AngleOf(float at) => Widest * game!.Furthest / game.limit * MathF.Sin(Math.Clamp(at / game.Furthest, -1, 1) * MathF.PI / 2);

    /// <summary>Seen from the axle; the player sees degrees go round to the right.</summary>
    static Vector3 OnRim(float degrees, float radius, float ahead)
    {
        (float sin, float cos) = MathF.SinCos(degrees * Radians);
        return new Vector3(ahead, radius * cos, -radius * sin);
    }
}
