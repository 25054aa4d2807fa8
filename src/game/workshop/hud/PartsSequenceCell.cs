namespace Kestrum;

/// <summary>The number of one part that is still to come.</summary>
public sealed class PartsSequenceCell : CanvasComponent, IPoolItem
{
    /// <summary>From farther off all numbers would lie on one spot.</summary>
    const float Readable = 40;
    const int LooksEvery = 6; // frames

    static readonly HitFilter walls = new(LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody, Layer.CarPart), WithTriggers: false);

    [Authored] Label text = null!;
    [Authored] Signpost sign = null!;

    int _index = -1;
    float radius = -1;
    bool isHidden;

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

    /// <summary>Not below a panel or a marker, nor over the number of one that comes before it: there it could not be read. Over what comes next stands its name.</summary>
    public void Place(Camera camera, object? held, bool isNext, List<ClearOfMarkers> panels, List<MarkerUI> markers, List<Vector2> taken)
    {
        Vector3 seen = active && !target.Flags.IsInstalled && target.Object.ActiveInTree && target != held && !target.Flags.IsHeld ? camera.ToScreen((target.VisualCenter ?? target.Transform).Position) : default;
        float scale = Rect.Canvas!.Scale;
        Vector2 place = new Vector2(seen.X, seen.Y + (isNext ? -1 : 1) * Lift(camera, seen)) / scale, screen = Rect.Canvas.Rect.Area.Size;
        bool isSeen = seen.Z is > 0 and < Readable && place.X >= 0 && place.Y >= 0 && place.X <= screen.X && place.Y <= screen.Y && MarkerPlace.IsClear(place, Rect.Area.Size / 2, scale, panels);
        foreach (MarkerUI marker in markers) isSeen &= !marker.IsOver(place, Rect.Area.Size / 2);
        foreach (Vector2 other in taken) isSeen &= Vector2.DistanceSquared(other, place) > Rect.Area.Size.X * Rect.Area.Size.X;
        isSeen = isSeen && !IsBehindSomething(camera);
        if (Object.Active != isSeen) Object.Active = isSeen;
        if (!isSeen) return;
        taken.Add(place);
        sign.Place = (target.VisualCenter ?? target.Transform).Position;
        Rect.Position = new Vector2(MathF.Round(place.X), MathF.Round(place.Y));
    }

    /// <summary>A number on the car, or on a post, would be taken for one of theirs.</summary>
    bool IsBehindSomething(Camera camera)
    {
        if ((Stage.Clock.Frame + _index) % LooksEvery != 0) return isHidden;
        Vector3 eye = camera.Transform.Position, way = (target.VisualCenter ?? target.Transform).Position - eye;
        // What it lies on or leans against hides nothing.
        float far = way.Length() - MathF.Max(radius, 0);
        return isHidden = far > 0 && Stage.Physics.Ray(eye, way, far, walls with { Except = target.Object }, out _);
    }

    /// <summary>In pixels: a small thing has its number above it, and not on top.</summary>
    float Lift(Camera camera, Vector3 seen)
    {
        if (seen.Z <= 0) return 0;
        if (radius < 0) radius = (target._colliders is [var solid, ..] ? solid.Bounds.Size.Length() : 0) / 2;
        float own = Rect.Area.Size.Y * Rect.Canvas!.Scale, half = camera.ToScreen((target.VisualCenter ?? target.Transform).Position + camera.Transform.Up * radius).Y - seen.Y;
        return (half + own / 2) * Math.Clamp(2 - half / own, 0, 1);
    }

    protected override void OnStarted()
    {
        Rect.AnchorMin = Rect.AnchorMax = Vector2.Zero;
        Rect.KeepsPlace = true;
    }
}
