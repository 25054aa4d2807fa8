namespace Kestrum;

/// <summary>A toy, hanging in a car or lying about.</summary>
public sealed class ToyView : Entity
{
    public EToySocket toyPosType;
    public PlaceableProp prop = null!;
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

    public void Uninstall()
    {
        Object.SetParent(null);
        mySocket?.toys.Remove(this);
        mySocket = null;
        data?.isInstalled = false;
    }

    public void Drop()
    {
        Transform.LocalScale = new Vector3(scaleDropped);
        prop.Throw();
    }
}
