namespace Kestrum;

/// <summary>A moment for which the town has waited: a short film with the player's car in the middle of it, and in large letters what has happened.</summary>
public sealed class TownFilm : Component
{
    const float LettersStay = 7, FarthestCar = 60, Above = 8, Room = 3.2f, UntilApplause = 2, UntilSkipped = 2;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    public VirtualCamera camera = null!;
    public List<CameraShot> shots = [];

    /// <summary>The letters, on a canvas of their own.</summary>
    public Template letters = null!;
    public SoundID? bell, applause;

    /// <summary>Benno has the key: where the car is driven, so that it is in the picture.</summary>
    public Transform? carPlace;

    /// <summary>The car greets as ships do when they enter a port.</summary>
    public bool hoots;

    readonly HiddenHands hands = new();
    bool isRunning;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithCar cars = null!;
    [Handed] readonly IWithScenes scenes = null!;
    static AssemblingUI? Screen => Stage.Current.Scenes.FindFirst<AssemblingUI>(includeInactive: true);

    /// <summary>Whoever drives, or has a screen open, has no eyes for it.</summary>
    public bool CanBeSeen => world.IsPlayerFree && world.player is { state.flags.IsInCar: false };

    public void Begin()
    {
        if (!isRunning) StartRoutine(Showing());
    }

    protected override void OnDisabled() => GiveBack();

    /// <summary>Whoever cannot see it only reads it.</summary>
    IEnumerator<Wait> Showing()
    {
        bool isSeen = CanBeSeen;
        if (isSeen) TakeOver();
        FadeElement title = letters.Spawn<FadeElement>()!;
        title.FadeIn();
        if (bell != null) SoundManager.Inst?.Play(bell, loop: false);
        if (hoots) StartRoutine(Hoot());
        if (applause != null) scenes.gameInit.DelayCall(() => SoundManager.Inst?.Play(applause, loop: false), UntilApplause);
        if (!isSeen)
        {
            yield return Wait.Seconds(LettersStay);
            title.FadeOut(title.Object.Destroy);
            yield break;
        }
        // Who has just talked to somebody still presses the key for his next words.
        double begun = Stage.Clock.Seconds;
        bool isSkipped = false;
        foreach (CameraShot shot in shots)
            for (float time = 0; time < shot.seconds && !isSkipped; time += Stage.Clock.FrameSeconds)
            {
                shot.Show(camera, Transform, time);
                yield return Wait.Frame;
                isSkipped = Stage.Clock.Seconds - begun > UntilSkipped && CinematicBordersUI.IsSkipped(Stage.Input);
            }
        title.FadeOut(title.Object.Destroy);
        GiveBack();
    }

    void TakeOver()
    {
        isRunning = true;
        WorldState.Block(this, EBlocked.Dialogue);
        world.attention!.Take(this, Holds.Everything);
        world.player!.Eyes.LookAway();
        hands.Hide(world.player);
        Stage.Drawing.IsFilm = true;
        Screen?.film.AnimateIn(null);
        camera.Object.Active = true;
        if (NearbyCar() is { } car)
        {
            DriveUp(car);
            StartRoutine(Shine(car));
        }
    }

    void GiveBack()
    {
        if (!isRunning) return;
        isRunning = Stage.Drawing.IsFilm = false;
        WorldState.LetGo(this);
        camera.Object.Active = false;
        if (world.attention.IsAlive()) world.attention.GiveBack(this);
        hands.Show(world.player);
        Screen?.film.AnimateOut(null);
    }

    CarView? NearbyCar() => cars.mainCarView is { } car && Vector3.Distance(car.Transform.Position, Transform.Position) < FarthestCar ? car : null;

    /// <summary>Between two pictures, unless it has something behind it or somebody stands there.</summary>
    void DriveUp(CarView car)
    {
        if (carPlace == null || car.Quorv.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) return;
        if (Vector3.Distance(world.player!.Transform.Position, carPlace.Position) < Room || Vector3.Distance(car.Transform.Position, carPlace.Position) < Room) return;
        if (Stage.Physics.Ray(carPlace.Position + Above * Vector3.UnitY, -Vector3.UnitY, 2 * Above, ground, out Hit hit)) Quorv.PutDown(car.Quorv, hit.Point, carPlace.Rotation);
    }

    IEnumerator<Wait> Hoot()
    {
        if (NearbyCar() is not { } car) yield break;
        foreach (float seconds in (float[])[0.5f, 1.3f])
        {
            yield return Wait.Seconds(0.6f);
            if (!car.IsAlive()) yield break;
            car.Lights.PlayHonkSound();
            yield return Wait.Seconds(seconds);
            if (car.IsAlive()) car.Lights.StopHonkSound();
        }
    }

    IEnumerator<Wait> Shine(CarView car)
    {
        car.Quorv.Lights?.TurnOn(true);
        car.Lights.ForceTurnOnLights();
        while (isRunning && car.IsAlive())
        {
            car.Quorv.Lights?.QuorvUpdate(car.Quorv, Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        if (!car.IsAlive()) yield break;
        car.Lights.ForceTurnOffLights();
        car.Quorv.Lights?.TurnOn(false);
    }
}
