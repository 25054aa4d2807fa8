namespace Kestrum;

/// <summary>
/// In the workshop the car stands on its own springs: each part that is hung on it presses its corner down a little, and
/// the body rocks. A corner without a wheel rests on the stand; on the lift the wheels hang.
/// </summary>
public sealed class CarSprings : Component, ILateFrame
{
    const float Travel = 0.045f, Droop = 0.06f; // from bare to whole, and hanging in the air; in meters
    const float Stiffness = 90, Damping = 7, LeastMove = 0.0002f, PersonShare = 0.12f, HeaviestPush = 60, PushSpeed = 0.006f;

    static readonly string[] places = ["wheel fl", "wheel fr", "wheel rl", "wheel rr"];

    readonly Corner[] corners = new Corner[4];
    CarView car = null!;
    bool isKnown, hangs;

    struct Corner
    {
        public Transform? Wheel, Hub;
        public Vector3 Place;
        public float Full, Load, Height, Speed;

        /// <summary>Of the wheel, compared with how the car was made: further down, further out, leaning, steered.</summary>
        public float Lower, Out, Camber, Steer;
        public bool HasWheel;
    }

    /// <summary>After everything that moves the car, before what is hung on it is drawn.</summary>
    public override int FrameOrder => 10;

    /// <summary>How the body lies, seen from where the car stands.</summary>
    public (Vector3 Place, Quaternion Turn) Offset { get; private set; } = (Vector3.Zero, Quaternion.Identity);

    /// <summary>At once, without rocking: from now on others carry the body.</summary>
    public void Rest()
    {
        for (int i = 0; i < corners.Length; i++) (corners[i].Height, corners[i].Speed) = (0, 0);
        Show();
    }

    /// <summary>At once as it would be after a while.</summary>
    public void Settle()
    {
        for (int i = 0; i < corners.Length; i++) (corners[i].Height, corners[i].Speed) = (Wanted(corners[i], i), 0);
        Show();
    }

    /// <summary>Something heavy was set down there, or a door fell shut.</summary>
    public void Push(Vector3 place, float weight)
    {
        if (!isKnown) return;
        Vector3 local = car.Transform.PointToLocal(place);
        for (int i = 0; i < corners.Length; i++)
            if (corners[i].HasWheel)
                corners[i].Speed -= MathF.Min(weight, HeaviestPush) * PushSpeed * ShareOf(local, corners[i].Place);
    }

    /// <summary>From the stands onto its wheels, at so many meters a second.</summary>
    public void Land(float speed)
    {
        if (!isKnown) return;
        for (int i = 0; i < corners.Length; i++)
            if (corners[i].HasWheel)
                corners[i].Speed -= speed;
    }

    /// <summary>Lifts the nose and presses the tail down, in meters a second; a negative one does the opposite.</summary>
    public void Pitch(float speed)
    {
        if (!isKnown) return;
        for (int i = 0; i < corners.Length; i++)
            if (corners[i].HasWheel)
                corners[i].Speed += corners[i].Place.Z > 0 ? speed : -speed;
    }

    /// <summary>How a wheel is set, in meters and degrees.</summary>
    public void SetWheel(string place, float lower, float further, float camber)
    {
        if (!isKnown) Know();
        ref Corner corner = ref corners[Array.IndexOf(places, place)];
        (corner.Lower, corner.Out, corner.Camber) = (lower, further, camber);
        Show();
    }

    /// <summary>Takes a wheel as a drive left it: where it is, seen from the car, and how far it is steered.</summary>
    public void TakeOver(string place, Vector3 center, float steer)
    {
        ref Corner corner = ref corners[Array.IndexOf(places, place)];
        (corner.Height, corner.Speed, corner.Steer) = (corner.Place.Y - center.Y, 0, steer);
        Show();
    }

    /// <summary>The front wheels, in degrees, while it stands.</summary>
    public void Steer(float degrees)
    {
        if (!isKnown) Know();
        for (int i = 0; i < corners.Length; i++)
            if (corners[i].Place.Z > 0)
                corners[i].Steer = degrees;
        Show();
    }

    /// <summary>Weighs the car anew. Call it when a part came or went.</summary>
    public void Weigh()
    {
        if (!isKnown) Know();
        for (int i = 0; i < corners.Length; i++)
        {
            (corners[i].Load, corners[i].Full) = (0, 0);
            corners[i].HasWheel = IsOn(places[i]);
        }
        foreach (MainCarPart part in car.carParts)
        {
            Vector3 place = car.Transform.PointToLocal(part.heldPart.GetWorldInstalledPosition());
            bool isOn = IsOn(part.PlaceID);
            for (int i = 0; i < corners.Length; i++)
            {
                float share = part.weight * ShareOf(place, corners[i].Place);
                corners[i].Full += share;
                if (isOn) corners[i].Load += share;
            }
        }
    }

    /// <summary>The part, or what was bought in its stead. Where wheels are set, the car is shown with all its parts.</summary>
    bool IsOn(string place) => car.ViewState == ECarViewState.WheelSettings || car.Assembler?.IsInstalledPlaceId(place) == true;

    public void LateFrame(float seconds)
    {
        if (!isKnown || seconds <= 0) return;
        hangs = car.IsLifted;
        bool moved = false;
        for (int i = 0; i < corners.Length; i++) moved |= Swing(ref corners[i], i, MathF.Min(seconds, 0.03f));
        if (moved) Show();
    }

    protected override void OnCreated() => Enabled = false;

    float Wanted(in Corner corner, int index)
    {
        if (!corner.HasWheel || hangs) return 0;
        float person = car.Seats.HasDriver && index == 0 ? PersonShare : 0;
        return corner.Lower + Travel * (1 - corner.Load / MathF.Max(corner.Full, 1) - person);
    }

    bool Swing(ref Corner corner, int index, float seconds)
    {
        float way = Wanted(corner, index) - corner.Height;
        if (MathF.Abs(way) < LeastMove && MathF.Abs(corner.Speed) < LeastMove) return false;
        corner.Speed += (way * Stiffness - corner.Speed * Damping) * seconds;
        corner.Height += corner.Speed * seconds;
        return true;
    }

    void Show()
    {
        if (!isKnown) return;
        float left = (corners[0].Height + corners[2].Height) / 2, right = (corners[1].Height + corners[3].Height) / 2;
        float front = (corners[0].Height + corners[1].Height) / 2, rear = (corners[2].Height + corners[3].Height) / 2;
        float width = corners[1].Place.X - corners[0].Place.X, length = corners[0].Place.Z - corners[2].Place.Z;
        var angles = new Vector3(-MathF.Atan2(front - rear, length), 0, MathF.Atan2(right - left, width)) * (180 / MathF.PI);
        Offset = (new Vector3(0, (left + right) / 2, 0), Angles.ToRotation(angles));
        foreach (ref Corner corner in corners.AsSpan()) ShowWheel(corner);
    }

    /// <summary>What is hung on the hub goes along.</summary>
    void ShowWheel(in Corner corner)
    {
        float side = MathF.Sign(corner.Place.X);
        Vector3 place = corner.Place + new Vector3(side * corner.Out, -(hangs ? corner.Lower + Droop : corner.Height), 0);
        Quaternion turn = Angles.ToRotation(new Vector3(0, corner.Steer, 0)) * Angles.ToRotation(new Vector3(0, 0, side * corner.Camber));
        corner.Wheel?.SetLocalPose(place, turn);
        corner.Hub?.SetLocalPose(place, turn);
    }

    void Know()
    {
        isKnown = true;
        car = Object.Get<CarView>()!;
        for (int i = 0; i < corners.Length; i++)
        {
            if (!car.socketsMap.TryGetValue(places[i], out Socket? socket)) continue;
            (corners[i].Wheel, corners[i].Place) = (socket.Transform, socket.Transform.LocalPosition);
            corners[i].Hub = car.visibleRoot.FindBelow($"hub {places[i][^2..]} root")?.Transform;
        }
    }

    /// <summary>How much of a weight at one place rests on a corner.</summary>
    static float ShareOf(Vector3 place, Vector3 corner)
    {
        float side = Math.Clamp(0.5f + place.X / corner.X * 0.5f, 0, 1), end = Math.Clamp(0.5f + place.Z / corner.Z * 0.5f, 0, 1);
        return side * end;
    }
}
