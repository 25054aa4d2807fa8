namespace Kestrum;

/// <summary>The space behind a trunk lid. What is put there rides along, and is still there the next day.</summary>
public sealed class CarTrunk : Entity
{
    const float PutSeconds = 0.25f;

    public BoxCollider room = null!;

    public void SetActiveState(bool state) => room.Enabled = state;

    /// <summary>On its floor, as near to the point as there is room.</summary>
    public void Put(PlaceableProp item, Vector3 near)
    {
        Vector3 place = MiscUtils.ClampPointInsideBox(room, Transform.PointToLocal(near)) with { Y = room.Center.Y - room.Size.Y / 2 };
        item.PlaceAnimated(Transform, place, Vector3.Zero, PutSeconds);
    }
}
