namespace Kestrum;

/// <summary>Where in the workshop loose parts may lie; see content/cars/floor.jsonc.</summary>
public sealed class PartsFloor : Asset
{
    [Authored("areas")] public List<FloorArea> areas = [];

    /// <summary>For the few that are new on a customer's car: whoever comes in sees them at once.</summary>
    [Authored("inSight")] public List<FloorArea> inSight = [];
}

/// <summary>A rectangle of the floor: right and forward from the car's place, in meters.</summary>
[Authored]
public record struct FloorArea(Vector2 from, Vector2 to, float height);
