/*
 * Begin starts a routine that goes one of two ways. A player who is free and on foot gets the
 * film: TakeOver claims his attention, the shots run, and GiveBack returns it all. Anyone else
 * gets just the letters and the sounds. isRunning is true only during the film; it keeps Begin
 * from starting another, tells GiveBack whether anything was taken, and ends the car's lights.
 */
namespace Kestrum;

/// <summary>The moment for which the town has waited: a short film of water, people and the car that hoots like a ship, and on it in large letters what has happened.</summary>
public sealed class PortOpening : Component
{
    const float LettersStay = 7, FarthestCar = 45;

    public VirtualCamera camera = null!;
    public List<CameraShot> shots = [];

    /// <summary>The letters, on a canvas of their own.</summary>
    public Template letters = null!;
    public SoundID? bell;

    bool isRunning;

    static GameWorld World => GameWorld.Self;
    static AssemblingUI? Screen => Stage.Current.Scenes.FindFirst<AssemblingUI>(includeInactive: true);

    public void Begin()
    {
        if (!isRunning) StartRoutine(Showing());
    }

    protected override void OnDisabled() => GiveBack();

    /// <summary>Whoever drives, or has a screen open, only reads it.</summary>
    IEnumerator<Wait> Showing()
    {
        bool isFree = World.attention!.IsFree() && !WorldState.InteractionBlocked && World.player is { state.flags.IsInCar: false };
        if (isFree) TakeOver();
        FadeElement title = letters.Spawn<FadeElement>()!;
        title.FadeIn();
        if (bell != null) SoundManager.Inst?.Play(bell, loop: false);
        // Comes after TakeOver, because Hoot reads isRunning to decide whether the car's lights go
        // on as well.
        StartRoutine(Hoot());
        if (!isFree)
        {
            yield return Wait.Seconds(LettersStay);
            title.FadeOut(title.Object.Destroy);
            yield break;
        }
        bool isSkipped = false;
        // isSkipped outlives the single shot, so one key press ends this shot and passes over all
        // that follow. Keys are read after the wait, hence not in the frame that starts the film.
        foreach (CameraShot shot in shots)
            for (float time = 0; time < shot.seconds && !isSkipped; time += Stage.Clock.FrameSeconds)
            {
                shot.Show(camera, Transform, time);
                yield return Wait.Frame;
                isSkipped = Stage.Input.WasPressed(Key.Escape) || Stage.Input.WasPressed(Key.E) || Stage.Input.WasPressed(Key.Enter) || Stage.Input.WasPressed(Key.LeftButton);
            }
        title.FadeOut(title.Object.Destroy);
        GiveBack();
    }

    void TakeOver()
    {
        isRunning = WorldState.IsDialogue = true;
        World.attention!.Take(this, Holds.Everything);
        World.player!.LookAway();
        World.player.animator?.ShowHands(false);
        Screen?.film.AnimateIn(null);
        camera.Object.Active = true;
    }

    void GiveBack()
    {
        // Called at the end of the film and again on disabling. Without this check the second call
        // would clear an IsDialogue that somebody else has set since.
        if (!isRunning) return;
        isRunning = WorldState.IsDialogue = false;
        camera.Object.Active = false;
        if (World.attention.IsAlive()) World.attention.GiveBack(this);
        if (World.player.IsAlive()) World.player.animator?.ShowHands(true);
        Screen?.film.AnimateOut(null);
    }

    /// <summary>Long, as ships do when they enter a port, and with its lights on.</summary>
    IEnumerator<Wait> Hoot()
    {
        if (World.mainCarView is not { } car || !car.IsAlive() || Vector3.Distance(car.Transform.Position, Transform.Position) > FarthestCar) yield break;
        if (isRunning) StartRoutine(Shine(car));
        // Two blasts, of 0.5 s and 1.3 s, each after a pause of 0.6 s: 3 s in all. The car may
        // vanish during any wait, so it is checked after each.
        foreach (float seconds in (float[])[0.5f, 1.3f])
        {
            yield return Wait.Seconds(0.6f);
            if (!car.IsAlive()) yield break;
            car.PlayHonkSound();
            yield return Wait.Seconds(seconds);
            if (car.IsAlive()) car.StopHonkSound();
        }
    }

    IEnumerator<Wait> Shine(CarView car)
    {
        car.Quorv.Lights?.TurnOn(true);
        car.ForceTurnOnLights();
        while (isRunning && car.IsAlive())
        {
            car.Quorv.Lights?.QuorvUpdate(car.Quorv, Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        if (!car.IsAlive()) yield break;
        car.ForceTurnOffLights();
        car.Quorv.Lights?.TurnOn(false);
    }
}
