namespace Kestrum;

/// <summary>What a button does to the eye when it is pressed.</summary>
public abstract class ButtonClickEffect : Component
{
    [Authored] protected Rect target = null!;

    public abstract void Play();
}

/// <summary>Lets something jump when it is clicked.</summary>
public sealed class ScaleEffect : ButtonClickEffect
{
    const int Swings = 5;

    [Authored] Vector3 punchScale;
    [Authored] float punchTime = 0.1f;

    public override void Play()
    {
        Stage.Tweens.Kill(target.Object);
        target.Transform.LocalScale = Vector3.One;
        target.Transform.PunchScale(punchScale, punchTime, Swings);
    }
}
