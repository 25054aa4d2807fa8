/*
 * Sets what PopAnimator relies on: it waits Delay, calls ScaleUp or ScaleDown, and uses Duration
 * of the last element to tell when all is done. SimplePopElement does this with a tween on its
 * scale.
 */
namespace Kestrum;

/// <summary>Something that a <see cref="PopAnimator"/> lets grow out of nothing.</summary>
public abstract class PopElement : Component
{
    /// <summary>After the one before it.</summary>
    public abstract float Delay { get; set; }
    public abstract float Duration { get; set; }

    public abstract void ScaleUp();
    public abstract void ScaleDown();
}

public sealed class SimplePopElement : PopElement
{
    public override float Delay { get; set; }
    public override float Duration { get; set; }
    public float Scale { get; set; } = 1;
    public Ease Ease { get; set; } = Ease.OutBack;

    public override void ScaleUp()
    {
        Object.Active = true;
        Grow(0, Scale);
    }

    /// <summary>
    /// Ends at scale 0 but leaves the object active.
    /// </summary>
    public override void ScaleDown() => Grow(Scale, 0);

    void Grow(float from, float to)
    {
        // Sets the start at once, so the tween does not set out from whatever scale was left.
        Transform.LocalScale = new Vector3(from);
        Transform.ScaleTo(new Vector3(to), Duration).After(Duration).With(Ease);
    }
}
