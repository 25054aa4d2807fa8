namespace Kestrum;

/// <summary>Lets a thing fall into pieces, one after another or all at once.</summary>
public sealed class ByPartsDestroyer : Component
{
    [Authored] List<BreakingPart> parts = [];

    public void BreakAll(Action? onEnd) => StartRoutine(Breaking(onEnd));

    IEnumerator<Wait> Breaking(Action? onEnd)
    {
        foreach (BreakingPart part in parts)
        {
            if (part.delay > 0) yield return Wait.Seconds(part.delay);
            part.Push();
        }
        onEnd?.Invoke();
    }
}

[Authored]
public sealed class BreakingPart
{
    public Body body = null!;

    /// <summary>After the one before it.</summary>
    public float delay;

    /// <summary>Where to, and how hard.</summary>
    public Vector3 push;

    public void Push()
    {
        body.Motion = Motion.Dynamic;
        foreach (Collider collider in body.Object.Components.OfType<Collider>()) collider.Enabled = true;
        Vector3 way = body.Transform.DirectionToWorld(push);
        body.AddForce(way, ForceKind.Impulse);
        body.AddTorque(way, ForceKind.Impulse);
    }
}
