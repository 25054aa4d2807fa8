namespace Kestrum;

/// <summary>Runs one number of an image's effect up and down, such as the place of a shine.</summary>
[Needs<Image>]
public sealed class EffectWave : Component, IEveryFrame
{
    [MainField] public string number = "place";
    public float greatest = 1;

    /// <summary>For the way up; it takes as long down.</summary>
    public float seconds = 1;

    /// <summary>Begins anew instead of running back.</summary>
    public bool restarts;

    void IEveryFrame.EveryFrame(float frame)
    {
        if (Object.Get<Image>()!.Effect is not { } effect) return;
        double time = Stage.Clock.RealSeconds / seconds;
        effect.Numbers[number] = greatest * (restarts ? (float)(time % 1) : PingPong.At(time));
    }
}
