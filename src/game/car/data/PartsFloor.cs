namespace Kestrum;

/// <summary>Where in the workshop loose parts may lie; see content/cars/floor.jsonc.</summary>
public sealed class PartsFloor : Asset
{
    [Authored("areas")] public List<FloorArea> areas = [];
}

/// <summary>A rectangle of the floor: right and forward from the car's place, in meters.</summary>
[Authored]
public record struct FloorArea(Vector2 from, Vector2 to, float height);
