namespace Kestrum;

/// <summary>A toy, hanging in a car or lying about.</summary>
[Needs<PlaceableProp>]
public sealed class ToyView : Fitting
{
    const float FarthestSurface = 4, FlatEnough = 0.4f, Behind = 0.02f;
    const int MostInTheWay = 6;

    /// <summary>A little behind the middle of the cushion.</summary>
    static readonly Vector3 overSeat = new(0, 0.35f, -0.15f);

    public EToySocket toyPosType;

    /// <summary>The material that takes the color that the player chooses.</summary>
    public string colored = "";

    /// <summary>Loose toys are larger, so that they can be found. On a seat there is room for all of them.</summary>
    public float scaleDropped = 1;

    [NotAuthored] public CarToyData? data { get; private set; }
    [NotAuthored] public AccessorySocket? mySocket { get; private set; }

    public MeshPainter? Painter => field ??= PlainPainter.Of(Object, [colored]);

    /// <summary>Some have a sign for a text of his own.</summary>
    ToySign? Sign => field ??= Object.GetInTree<ToySign>(includeInactive: true);

    /// <summary>Until tonight: they cost nothing.</summary>
    public override bool IsNew => isFromShelf && mySocket == null;
    bool isFromShelf;

    /// <summary>And does not hang: then it can be moved about.</summary>
    public bool Stands => mySocket?.toySocketType is EToySocket.Dashboard or EToySocket.PassengerSeat;

    public void Init(CarToyData data)
    {
        this.data = data;
        if (!string.IsNullOrEmpty(data.customText)) Sign?.Show(data.customText);
        if (data.hasBeenColored) Painter?.ApplyColor(data.color);
    }

    public void ComeFromShelf() => isFromShelf = true;

    public bool CanEditText() => Sign != null;

    public void AssignText(string text)
    {
        data?.customText = text;
        Sign?.Show(text);
    }

    public override void ComeOff(CarView? car)
    {
        Uninstall();
        if (data != null) car?.carData?.UpdateToySave(data);
        if (car != null && NeededOn(car) is { } need) PlayerMessages.Self?.Print(new PrintMsgArgs(need.Words, 2, 1));
        else car?.Accessories.ShowToySockets(toyPosType);
    }

    public override bool FitsOn(Entity? seen) => seen is AccessorySocket;

    public override Need? NeededFor(CarView car, PlayerState player) =>
        NeededOn(car)
        ?? (player.entLookAt is AccessorySocket socket && car.Seats.Below(socket) is { } seat && !car.Seats.IsEmpty(seat) ? (Need?)new Need("msg_seat_taken") : null)
        ?? (IsShutIn(car) ? new Need("prompt_open_door") : null);

    public override DoorCarPart? ShutBefore(CarView car, Vector3 from) => !IsShutIn(car) ? null : car.Transform.PointToLocal(from).X < 0 ? car.Doors.GetLeftDoor() : car.Doors.GetRightDoor();

    static bool IsShutIn(CarView car) => car.State is { allSideDoorsClosed: true, roofOpened: false };

    static Need? NeededOn(CarView car) => car.carData?.progress < Toys.MinProgressToAdd ? Need.MoreOfCar : null;

    public override bool Fit(CarView car, PlayerState player)
    {
        if (car.carData is not { } saved || player.entLookAt is not AccessorySocket socket) return false;
        prop.LetGo();
        Install(socket);
        // It stands where he points, if that is where a toy can stand.
        if (socket.toySocketType == EToySocket.PassengerSeat) GoToUsualPlace();
        else if (Stands && FindSurface(socket, player.lastRay.From, player.lastRay.Way) is { } point) PlaceAt(point);
        saved.UpdateToySave(data!);
        return true;
    }

    public void Install(AccessorySocket socket)
    {
        (mySocket, isFromShelf) = (socket, false);
        socket.toys.Add(this);
        prop.SetKinematicTrigger();
        Object.SetParent(socket.Object, keepWorldPose: false);
        Transform.LocalScale = new Vector3(socket.toySocketType == EToySocket.PassengerSeat ? scaleDropped : 1);
        Transform.SetLocalPose(default, Quaternion.Identity);
        if (data == null) return;
        (data.isInstalled, data.socket) = (true, socket.toySocketType);
        if (data.positionData.HasBeenSet) Transform.SetLocalPose(data.positionData.position, Angles.ToRotation(data.positionData.rotation));
    }

    /// <summary>To its usual place: on a seat against the back, as a passenger would sit.</summary>
    public void GoToUsualPlace()
    {
        Transform.SetLocalPose(default, Quaternion.Identity);
        if (mySocket is { toySocketType: EToySocket.PassengerSeat } seat && FindSurface(seat, seat.Transform.PointToWorld(overSeat), -Vector3.UnitY) is { } point) Transform.Position = point;
        SaveLocalPositioData();
    }

    /// <summary>Where such a ray meets the top of what carries the socket. Panes and all else before it do not matter.</summary>
    public Vector3? FindSurface(AccessorySocket socket, Vector3 from, Vector3 way)
    {
        var parts = new HitFilter(LayerMask.Of(Layer.CarPart), WithTriggers: false, Except: Object);
        MainCarPart? carrier = socket.Object.GetUpwards<MainCarPart>();
        for (int i = 0; i < MostInTheWay && Stage.Physics.Ray(from, way, FarthestSurface, parts, out Hit hit); i++)
        {
            if (hit.Object.GetUpwards<MainCarPart>() == carrier) return hit.Normal.Y > FlatEnough ? hit.Point : null;
            from = hit.Point + Vector3.Normalize(way) * Behind;
        }
        return null;
    }

    public void PlaceAt(Vector3 point)
    {
        Transform.Position = point;
        SaveLocalPositioData();
    }

    /// <summary>It stays where it is now.</summary>
    public void SaveLocalPositioData()
    {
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
}
