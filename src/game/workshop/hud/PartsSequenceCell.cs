namespace Kestrum;

/// <summary>The number of one part that is still to come.</summary>
public sealed class PartsSequenceCell : CanvasComponent, IPoolItem
{
    [Authored] Label text = null!;

    int _index = -1;

    /// <summary>Its part is not on the car yet.</summary>
    [NotAuthored] public bool active;
    [NotAuthored] public CarPart target = null!;
    [NotAuthored] public string PoolId { get; set; } = "";

    public void OnFromPool() => Object.Active = true;
    public void OffForPool() => Object.Active = false;

    /// <summary>Counted from 0.</summary>
    public void SetNum(int index)
    {
        if (index == _index) return;
        _index = index;
        text.Text = $"{index + 1}";
    }

    public void Place(Camera camera, object? held)
    {
        Vector3 seen = active && !target.Flags.IsInstalled && target.Object.ActiveInTree && target != held ? camera.ToScreen((target.VisualCenter ?? target.Transform).Position) : default;
        Vector2 place = new Vector2(seen.X, seen.Y) / Rect.Canvas!.Scale, screen = Rect.Canvas.Rect.Area.Size;
        bool isSeen = seen.Z > 0 && place.X >= 0 && place.Y >= 0 && place.X <= screen.X && place.Y <= screen.Y;
        if (Object.Active != isSeen) Object.Active = isSeen;
        if (isSeen) Rect.Position = new Vector2(MathF.Round(place.X), MathF.Round(place.Y));
    }

    protected override void OnStarted()
    {
        Rect.AnchorMin = Rect.AnchorMax = Vector2.Zero;
        Rect.KeepsPlace = true;
    }
}
