namespace Kestrum;

/// <summary>What is only there between two dates. The lake went, the winter still comes.</summary>
public sealed class Winter : Component
{
    /// <summary>Month and day, both included.</summary>
    public Vector2 from = new(12, 1), to = new(2, 28);
    public SceneObject things = null!;

    public static bool IsOn(DateTime day, Vector2 from, Vector2 to)
    {
        float now = day.Month * 100 + day.Day, first = from.X * 100 + from.Y, last = to.X * 100 + to.Y;
        return first <= last ? now >= first && now <= last : now >= first || now <= last;
    }

    public void LookAtCalendar() => things.Active = IsOn(Stage.Clock.ReadLocalTime(), from, to);

    protected override void OnStarted() => LookAtCalendar();
}
