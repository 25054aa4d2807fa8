namespace Kestrum;

/// <summary>A short film of the car that the player has just finished. It wakes up, and somebody says what there is to say.</summary>
public sealed class AnimatedTutorialEnd : Component
{
    const float HonkSeconds = 0.25f;

    /// <summary>In meters, round the car: what stands there may fill the picture.</summary>
    const float SetRadius = 6;

    readonly List<Component> hidden = [], unseen = [];
    readonly List<NpcController> people = [];

    public VirtualCamera camera = null!;

    /// <summary>One after the other; the last one stays.</summary>
    public List<Shot> shots = [];

    /// <summary>It is about what lies below the hood.</summary>
    public bool showsEngine;

    [Handed] readonly IWithPlayer world = null!;
    Action? _callback1, _callbackFinish;

    /// <summary>The first callback comes with the last shot, the other one after it.</summary>
    public void Begin(CarView car, Action? first, Action? finish)
    {
        (_callback1, _callbackFinish) = (first, finish);
        Object.Active = true;
        camera.Object.Active = true;
        Stage.Drawing.IsFilm = true;
        StartRoutine(Showing(car));
    }

    public void Event_Callback1() => _callback1?.Invoke();
    public void Event_Finish() => _callbackFinish?.Invoke();

    protected override void OnDisabled()
    {
        camera.Object.Active = false;
        Stage.Drawing.IsFilm = false;
        ShowAgain(hidden);
        ShowAgain(unseen);
    }

    /// <summary>A canister that somebody has put down before the car is no part of the film, nor is the shade below it. Call it just before, since the first picture takes long enough.</summary>
    public void ClearSet(CarView car)
    {
        var near = new Collider[512];
        int count = Stage.Physics.OverlapSphere(car.Transform.Position, SetRadius, new HitFilter(LayerMask.All, WithTriggers: false), near);
        (List<MeshView> views, List<SoftShade> shades, List<FloorShade> layers) = ([], [], []);
        foreach (Collider one in near.AsSpan(0, count))
            if (one.Object.GetUpwards<PlaceableProp>() is { isHeld: false, Object: { Parent: null } thing })
            {
                thing.GetInTree(views);
                thing.GetInTree(shades);
                thing.GetInTree(layers);
            }
        Hide(views.Concat<Component>(shades).Concat(layers), hidden);
    }

    /// <summary>Nobody is in a picture without his head: whoever does not stand in it as a whole, or walks through, has stepped aside.</summary>
    void ClearOfPeople(FreeShot shot)
    {
        ShowAgain(unseen);
        people.Clear();
        Stage.Scenes.FindAll(people);
        foreach (NpcController person in people)
        {
            if (person.Object.Get<MovementAgent>() is not { hasPath: true } && !shot.Cuts(person.Transform.Position)) continue;
            (List<MeshView> body, List<SoftShade> shades) = ([], []);
            person.Object.GetInTree(body);
            person.Object.GetInTree(shades);
            Hide(body.Concat<Component>(shades), unseen);
        }
    }

    static void Hide(IEnumerable<Component> things, List<Component> hidden)
    {
        foreach (Component seen in things)
        {
            if (!seen.Enabled) continue;
            seen.Enabled = false;
            hidden.Add(seen);
        }
    }

    static void ShowAgain(List<Component> hidden)
    {
        foreach (Component seen in hidden)
            if (seen.IsAlive())
                seen.Enabled = true;
        hidden.Clear();
    }

    IEnumerator<Wait> Showing(CarView car)
    {
        foreach (Shot shot in shots)
        {
            if (shot.wakesCar) StartRoutine(WakeUp(car));
            if (shot == shots[^1]) Event_Callback1();
            var free = new FreeShot(shot, car, world.player?.Object);
            ClearOfPeople(free);
            for (float time = 0; time < shot.seconds; time += Stage.Clock.FrameSeconds)
            {
                (Vector3 place, Vector3 seen) = free.At(Ease.InOutSine.At(time / shot.seconds));
                camera.FieldOfView = free.FieldOfView;
                camera.Transform.SetPose(place, (seen - place).LookRotation());
                car.Quorv.Lights?.QuorvUpdate(car.Quorv, Stage.Clock.FrameSeconds);
                yield return Wait.Frame;
            }
        }
        Event_Finish();
    }

    /// <summary>Lights on, and a hello.</summary>
    static IEnumerator<Wait> WakeUp(CarView car)
    {
        car.Quorv.Lights?.TurnOn(true);
        car.Lights.ForceTurnOnLights();
        for (int i = 0; i < 2; i++)
        {
            car.Lights.PlayHonkSound();
            yield return Wait.Seconds(HonkSeconds);
            car.Lights.StopHonkSound();
            yield return Wait.Seconds(HonkSeconds / 2);
        }
    }

    /// <summary>One piece of the film, seen from the car.</summary>
    [Authored]
    public sealed class Shot
    {
        public Vector3 from, to, looksAt, looksAtLast;
        public float seconds = 3, fieldOfView = 40;
        public bool wakesCar;
    }
}
