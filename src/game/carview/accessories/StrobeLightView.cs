namespace Kestrum;

/// <summary>A strobe light in the world.</summary>
public sealed class StrobeLightView : Entity
{
    public PlaceableProp prop = null!;

    /// <summary>How a new one flashes.</summary>
    public StrobeSettings templateSettings = new();

    [NotAuthored] public StrobeData? data { get; private set; }

    public void Init(StrobeData data) => this.data = data;

    public void Install(AccessorySocket? socket, bool initPosition)
    {
        data?.isInstalled = true;
        if (initPosition && socket != null) Transform.CopyPosRot(socket.Transform);
        prop.SetKinematicTrigger();
    }

    public void UnInstall()
    {
        Object.SetParent(null);
        data?.isInstalled = false;
    }
}
