namespace Kestrum;

/// <summary>A make of car as one meets it on the road.</summary>
public sealed class TrafficModel : Asset
{
    /// <summary>Seen from afar it only glides; near the player it has springs, an engine and somebody at the wheel.</summary>
    public Template far = null!, near = null!;

    /// <summary>What people here like it in. Each visit meets other cars.</summary>
    public List<Color> paints = [];

    readonly Stack<TrafficBody> free = new(3);

    /// <summary>None while all are on the road.</summary>
    internal TrafficBody? Take() => free.TryPop(out TrafficBody? body) ? body : null;
    internal void GiveBack(TrafficBody body) => free.Push(body);
    internal void Forget() => free.Clear();
}
