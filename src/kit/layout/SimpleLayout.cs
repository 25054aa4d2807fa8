namespace Kestrum;

/// <summary>One way in which the pieces of a screen can stand.</summary>
public abstract class LayoutBase : Component
{
    [Authored] protected float setTime = 0.24f;

    public float SetTime => setTime;

    public abstract void SetLayout(Action? onDone, bool animated);
}

/// <summary>Puts pieces of a screen in their places, one group after another.</summary>
public sealed class SimpleLayout : LayoutBase
{
    [Authored] List<ElementsGroup> groups = [];

    /// <summary>Not seen in this layout.</summary>
    [Authored] List<SceneObject> hideTargets = [];

    Routine? moving;

    public override void SetLayout(Action? onDone, bool animated)
    {
        StopMoving();
        foreach (SceneObject hidden in hideTargets) hidden.Active = false;
        if (animated)
        {
            moving = StartRoutine(Moving(onDone));
            return;
        }
        foreach (ElementsGroup group in groups)
            foreach (MovableElement element in group.elements)
                element.Set();
        onDone?.Invoke();
    }

    public void StopMoving() => moving?.Stop();

    IEnumerator<Wait> Moving(Action? onDone)
    {
        foreach (ElementsGroup group in groups)
        {
            if (group.delay > 0) yield return Wait.Seconds(group.delay);
            foreach (MovableElement element in group.elements) element.SavePosition();
            yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, setTime, share =>
            {
                foreach (MovableElement element in group.elements) element.Move(Ease.OutCubic.At(share));
            }));
        }
        onDone?.Invoke();
    }
}

/// <summary>Pieces that move together.</summary>
[Authored]
public sealed class ElementsGroup
{
    /// <summary>After the group before it.</summary>
    public float delay;
    public List<MovableElement> elements = [];
}

/// <summary>A piece of a screen that moves when another layout is chosen.</summary>
[Authored]
public sealed class MovableElement
{
    public Rect rect = null!;
    public Vector2 position;

    Vector2 savedPosition;

    public void Set()
    {
        rect.Object.Active = true;
        rect.Position = position;
    }

    public void SavePosition()
    {
        savedPosition = rect.Position;
        rect.Object.Active = true;
    }

    public void Move(float share) => rect.Position = Vector2.Lerp(savedPosition, position, share);
}
