namespace Kestrum;

/// <summary>Walks slowly to and fro before the finished car, so that one sees what one has done.</summary>
[Needs<VirtualCamera>]
public sealed class FinishedWork : Component, IEveryFrame
{
    const float Far = 4.3f, High = 1.3f, SeenAt = 0.55f, Sways = 0.6f, Speed = 0.45f, StepsAside = 1.5f, TurnsAside = 0.47f, StepsBack = 0.9f;

    /// <summary>In meters: so far round a car nobody looks into its metal.</summary>
    const float Clear = 0.15f;

    /// <summary>Beyond its bumpers the room begins, and before its walls and what hangs there the picture ends.</summary>
    const float BeyondCar = 2.8f, BeforeWall = 0.45f;

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);

    Transform car = null!;
    float side, way, aside, room;

    /// <summary>Beside the car is room for the verdict.</summary>
    [NotAuthored] public bool MakesRoom { get; set; }

    /// <summary>From the end of the car at which most was done, on the side where he stands: the picture steps back from there. Over the car leads no way.</summary>
    public void Show(CarView view, IEnumerable<string> places)
    {
        car = view.Transform;
        float ahead = places.Sum(place => view.Assembler!.GetCurrentPart(place) is { } part ? car.PointToLocal((part.VisualCenter ?? part.Transform).Position).Z : 0);
        Vector3 eyes = car.PointToLocal(Stage.Drawing.Camera!.Transform.Position);
        side = ahead < 0 ? MathF.PI : 0;
        way = eyes.X * MathF.Cos(side) < 0 ? -MathF.PI / 2 : MathF.PI / 2;
        if (MathF.Abs(eyes.X) < view.protectCollider?.Size.X / 2 + Clear && eyes.Z * MathF.Cos(side) < 0) Object.Get<VirtualCamera>()!.BlendSeconds = 0;
        room = MathF.Min(RoomAt(-Sways), MathF.Min(RoomAt(0), RoomAt(Sways)));
        // The picture glides from his eyes to where this stands in its very first frame.
        EveryFrame(0);
        Object.Active = true;
    }

    float RoomAt(float turned)
    {
        (float sine, float cosine) = MathF.SinCos(side + turned);
        Vector3 ahead = car.DirectionToWorld(new Vector3(sine, 0, cosine));
        return Stage.Physics.Ray(car.Position + High * Vector3.UnitY + BeyondCar * ahead, ahead, Far, new HitFilter(walls, WithTriggers: false, Except: car.Object), out Hit wall) ? BeyondCar + MathF.Max(wall.Distance - BeforeWall, 0) : float.PositiveInfinity;
    }

    protected override void OnEnabled() => Stage.Drawing.IsFilm = true;
    protected override void OnDisabled() => Stage.Drawing.IsFilm = false;

    public void EveryFrame(float seconds)
    {
        way += Speed * seconds;
        if (MakesRoom) aside += (1 - aside) * (1 - MathF.Exp(-StepsAside * seconds));
        (float sine, float cosine) = MathF.SinCos(side + Sways * MathF.Sin(way));
        float far = MathF.Min(Far + aside * StepsBack, room);
        Vector3 place = car.PointToWorld(new Vector3(sine * far, High, cosine * far)), seen = car.PointToWorld(new Vector3(0, SeenAt, cosine));
        Quaternion look = (seen - place).LookRotation();
        Transform.SetPose(place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * TurnsAside) * look);
    }
}
