namespace Kestrum;

/// <summary>
/// The moment after one has paid: the screen steps back, light wanders over the car, and the camera goes slowly round what is
/// new. Any key and every click end it, and do on the screen what they always do; only the way back leads no farther than there.
/// </summary>
public sealed class Unveiling : Component, IEveryFrame
{
    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithCars cars = null!;

    /// <summary>In meters, and degrees from above: all of the car, as one would photograph it.</summary>
    const float WholeCar = 2.5f, FromAbove = 7;

    /// <summary>For each meter of its length, so that both its ends are in the picture.</summary>
    const float FromSide = 0.8f;

    [Authored] CanvasGroup sign = null!;
    [Authored] Label carName = null!, news = null!;
    [Authored] Lamp lamp = null!;

    /// <summary>For a new car.</summary>
    [Authored] Particles confetti = null!;

    /// <summary>In seconds: all of it, also for a new car, and until the screen has gone or come back.</summary>
    [Authored] float lasts = 4, lastsForCar = 7, fades = 0.35f;

    /// <summary>Degrees that the camera turns meanwhile: about the whole car, or about one thing on it.</summary>
    [Authored] float turnsAboutCar = 80, turnsAboutPart = 34;

    /// <summary>In the middle of the way round a new car: there nothing stands between.</summary>
    const float Front = 172;

    /// <summary>Of the light: from front to rear, how high, and how far beside the middle, in meters.</summary>
    [Authored] Vector3 lampWay = new(1.3f, 2.1f, 3.4f);

    CarView car = null!;
    CanvasGroup screen = null!;
    MenuCameraController? camera;
    Vector4 viewBefore, facing, view;
    Vector2 asideBefore;
    Vector3? lookedAt;
    float seconds, turns, brightness;
    bool isOver, isWholeCar;
    Action? then;

    /// <summary>Whoever presses something meanwhile has only seen enough.</summary>
    public static bool IsOn => Stage.Current.Scenes.FindFirst<Unveiling>() != null;

    /// <param name="over">The screen on which it was bought.</param>
    /// <param name="news">What is new.</param>
    /// <param name="place">Of a small thing, from the middle of the car, and from where one sees it, in degrees: round the car, and from above.</param>
    public static void Begin(SceneObject over, CarView car, MenuCameraController? camera, string news, bool isWholeCar, (Vector3 At, Vector2 From)? place = null) =>
        Make(over, car, camera)?.Start(news, isWholeCar, place);

    /// <summary>He has bought it, and sees it whole once more.</summary>
    /// <param name="then">From then on it stands there as it comes.</param>
    public static void BeginNewCar(SceneObject over, CarView car, MenuCameraController? camera, Action then)
    {
        if (Make(over, car, camera) is not { } moment)
        {
            then();
            return;
        }
        moment.Start(RLM.Translate("car_bought"), isWholeCar: true, place: null);
        moment.facing.X += Smooth.AngleBetween(moment.facing.X, Front);
        (moment.then, moment.lasts) = (then, moment.lastsForCar);
        moment.confetti.Transform.Position = car.Transform.Position + moment.lampWay.Y * Vector3.UnitY;
        moment.confetti.Play();
    }

    static Unveiling? Make(SceneObject over, CarView car, MenuCameraController? camera)
    {
        if (!camera.IsAlive() || !camera.Enabled || over.GetUpwards<Canvas>() is not { } canvas) return null;
        var moment = Stage.Current.Content.Template("ui/garage/unveiling").Spawn<Unveiling>()!;
        (moment.car, moment.camera, moment.screen) = (car, camera, canvas.Object.GetOrAdd<CanvasGroup>());
        return moment;
    }

    void IEveryFrame.EveryFrame(float frame)
    {
        if (!car.IsAlive() || !screen.IsAlive() || !screen.Object.ActiveInTree)
        {
            Object.Destroy();
            return;
        }
        // The press that paid is over in the next frame.
        if (seconds > 0 && Stage.Input.HasNewPress) End();
        seconds += Stage.Clock.RealFrameSeconds;
        if (seconds >= lasts - fades) TurnBack();
        float shown = Math.Clamp(MathF.Min(seconds, lasts - seconds) / fades, 0, 1), share = Math.Clamp(seconds / lasts, 0, 1);
        (screen.Alpha, sign.Alpha) = (1 - shown, shown);
        lamp.Brightness = brightness * MathF.Sin(share * MathF.PI);
        // To the side from which one looks.
        float side = Vector3.Dot(car.Transform.Right, camera!.Transform.Position - car.Transform.Position) < 0 ? -1 : 1;
        lamp.Transform.Position = car.Transform.PointToWorld(new Vector3(lampWay.X * side, lampWay.Y, float.Lerp(lampWay.Z, -lampWay.Z, share)));
        if (!isOver) Look(facing with { X = facing.X + turns * (Ease.InOutSine.At(share) - 0.5f) });
        if (seconds >= lasts) Object.Destroy();
    }

    protected override void OnDestroyed()
    {
        TurnBack();
        if (screen.IsAlive()) screen.Alpha = 1;
        then?.Invoke();
    }

    void Start(string what, bool isWholeCar, (Vector3 At, Vector2 From)? place)
    {
        (viewBefore, asideBefore) = (camera!.GetTargetCoords(), camera.aside);
        this.isWholeCar = isWholeCar;
        facing = isWholeCar ? new Vector4(place?.From ?? new Vector2(viewBefore.X, FromAbove), WholeCar, 0) : viewBefore;
        turns = isWholeCar ? turnsAboutCar : turnsAboutPart;
        camera.aside = asideBefore with { X = 0 };
        if (place is { } seen) lookedAt = camera.lookAt = seen.At;
        Look(facing);
        (carName.Text, news.Text) = (cars.carsDb.meta[car.carId].viewName, what);
        (brightness, lamp.Brightness, sign.Alpha) = (lamp.Brightness, 0, 0);
        SoundManager.Inst?.Play(world.audioClipsDb.unveiled, loop: false);
    }

    /// <summary>At once, but not without a way back.</summary>
    void End() => seconds = MathF.Max(seconds, lasts - MathF.Min(seconds, fades));

    void TurnBack()
    {
        if (isOver) return;
        isOver = true;
        if (!camera.IsAlive()) return;
        // What he pressed may have led to something else, which has a view of its own.
        if (camera.aside == asideBefore with { X = 0 }) camera.aside = asideBefore;
        if (camera.lookAt == lookedAt) camera.lookAt = default;
        // A click beside all buttons only takes hold of the camera.
        if (camera.GetTargetCoords() is var now && (now.Z, now.W) == (view.Z, view.W)) camera.SetTargetCoords(viewBefore);
    }

    float DistanceFrom(float yaw)
    {
        float across = Vector3.Dot(car.Transform.Right, Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, yaw, 0))));
        return float.Lerp(WholeCar, MathF.Max(WholeCar, FromSide * (car.protectCollider?.Size.Z ?? 0)), across * across);
    }

    void Look(Vector4 coords)
    {
        camera!.SetTargetCoords(isWholeCar ? coords with { Z = DistanceFrom(coords.X) } : coords);
        view = camera.GetTargetCoords();
    }
}
