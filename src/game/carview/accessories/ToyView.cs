namespace Kestrum;

/// <summary>A toy, hanging in a car or lying about.</summary>
[Needs<PlaceableProp>]
public sealed class ToyView : GenericHeldProp, IChecked
{
    const float SurfaceWithin = 0.12f;

    public EToySocket toyPosType;
    public MeshPainter? meshPainter;

    /// <summary>Loose toys are larger, so that they can be found.</summary>
    public float scaleDropped = 1;

    [NotAuthored] public CarToyData? data { get; private set; }
    [NotAuthored] public AccessorySocket? mySocket { get; private set; }

    public void Init(CarToyData data) => this.data = data;

    public void Install(AccessorySocket socket)
    {
        mySocket = socket;
        socket.toys.Add(this);
        prop.SetKinematicTrigger();
        Object.SetParent(socket.Object, keepWorldPose: false);
        Transform.LocalScale = Vector3.One;
        Transform.SetLocalPose(default, Quaternion.Identity);
        if (data == null) return;
        (data.isInstalled, data.socket) = (true, socket.toySocketType);
        if (data.positionData.HasBeenSet) Transform.SetLocalPose(data.positionData.position, Angles.ToRotation(data.positionData.rotation));
    }

    /// <summary>Elsewhere on its socket, on whatever surface is below that point.</summary>
    public void PlaceAt(Vector3 point)
    {
        if (Stage.Physics.Ray(point + Vector3.UnitY * SurfaceWithin, -Vector3.UnitY, 2 * SurfaceWithin, LayerMask.Of(Layer.CarPart), out Hit surface)) point = surface.Point;
        Transform.Position = point;
        (data!.positionData.position, data.positionData.rotation, data.positionData.scale) = (Transform.LocalPosition, Transform.LocalAngles, 1);
        data.positionData.HasBeenSet = true;
    }

    public void Uninstall()
    {
        Object.SetParent(null);
        mySocket?.toys.Remove(this);
        mySocket = null;
        data?.isInstalled = false;
    }

    public override void Throw() => Drop();

    public void Drop()
    {
        Transform.LocalScale = new Vector3(scaleDropped);
        prop.Throw();
    }

    void IChecked.Check(Complaints complaints)
    {
        if (nameId != "") RLM.CheckText(complaints, nameof(nameId), nameId); // what all toys have in common has none
    }
}
