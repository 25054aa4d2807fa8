namespace Kestrum;

/// <summary>A place in the world: quests lead there, and its surroundings come when the player does.</summary>
public sealed class PlaceMarker : Component
{
    [Handed] readonly Happenings happenings = null!;

    /// <summary>Inside one of these is inside the place; heights do not count.</summary>
    public List<RadiusPoint> centers = [];
    public bool playerInside, carInside;

    /// <summary>The scene that is there while the player is; others go before it.</summary>
    public bool doLoadScene;
    public string sceneName = "";
    public List<string> mandatoryRemoveScenes = [];

    public bool CheckInside(Vector3 pos)
    {
        foreach (RadiusPoint center in centers)
            if ((pos - center.p.Position).XZDistance2() <= center.radius * center.radius)
                return true;
        return false;
    }

    public void SetPlayerInside(bool inside)
    {
        playerInside = inside;
        if (inside) happenings.Tell(What.PlaceReached, Object.Name);
    }
}

/// <summary>A ball around a point of the scene.</summary>
[Authored]
public sealed class RadiusPoint
{
    public Transform p = null!;
    public float radius = 10;
}
