namespace Kestrum;

/// <summary>A toy stands on the dashboard, wherever that is flat enough to point at.</summary>
public sealed class ToyOnDashboard(ToyView toy) : PlacedThing(toy.Transform)
{
    public override EPlacingTools Tools => EPlacingTools.Turn;
    public override bool IsInCabin => true;

    public override void MoveAlong(Vector3 from, Vector3 way)
    {
        if (toy.mySocket is { } socket && toy.FindSurface(socket, from, way) is { } point) toy.PlaceAt(point);
    }

    public override void Turn(Vector3 degrees)
    {
        toy.Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees.Z * MathF.PI / 180);
        toy.SaveLocalPositioData();
    }

    public override void Reset()
    {
        toy.Transform.SetLocalPose(default, Quaternion.Identity);
        toy.SaveLocalPositioData();
    }
}
