namespace Kestrum;

/// <summary>A plate to drive on that is not always there. It flickers before it goes, and never comes back into a car.</summary>
public sealed class GravityPlate : Component, IEveryFrame
{
    const int Flickers = 4;

    readonly Collider[] found = new Collider[1];
    bool isWanted = true;

    public SceneObject plate = null!;
    public MaterialReplaceFlicker flicker = null!;

    /// <summary>Half of the room that it needs.</summary>
    public Vector3 room = new(3.2f, 1.2f, 2.5f);

    public void Warn()
    {
        if (plate.Active) flicker.Flick(Flickers);
    }

    public void Hide() => isWanted = plate.Active = false;
    public void Show() => isWanted = true;

    public void EveryFrame(float seconds)
    {
        if (isWanted && !plate.Active && IsFree()) plate.Active = true;
    }

    bool IsFree() => Stage.Physics.OverlapBox(Transform.Position - Vector3.UnitY * (room.Y / 2), room * 2, Transform.Rotation, new HitFilter(LayerMask.Of(Layer.CarBody), WithTriggers: false), found) == 0;
}
