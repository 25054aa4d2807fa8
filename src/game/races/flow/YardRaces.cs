/*
 * Holds a race on request inside the running scene and puts the player back afterwards. TryStart
 * checks that one can begin and launches Hold, which spawns a director, prepares the race,
 * registers the race states once and enters StateRaceInit. From there the director's Ended or
 * Broken, or the pause screen, leads to End. End clears up, returns to the state that was current
 * before and reports a place: 0 for no result, 1 for a win, 2 or more otherwise.
 */
namespace Kestrum;

/// <summary>Races that somebody in town asks for: in the player's own car, on the spot, among whoever is on the road.</summary>
public sealed class YardRaces : Component, IRaceHost
{
    [Handed] readonly GameWorld world = null!;
    public Template directorTemplate = null!;

    /// <summary>With the settings, and the way out.</summary>
    public Template screenTemplate = null!;

    /// <summary>By the name under which people ask for them.</summary>
    public Dictionary<string, RaceMeta> races = [];

    readonly HashSet<RaceMeta> known = [];
    /// <summary>
    /// The registered states read this field whenever they need it, so it has to be set before they
    /// are entered.
    /// </summary>
    RaceDirector? director;
    RaceScreen? screen;
    /// <summary>
    /// Replaced for each race, while the pause screen is wired only once and calls whatever they
    /// hold at that moment.
    /// </summary>
    Action? givesUp, beginsAnew;
    CancellationTokenSource? token;

    /// <summary>
    /// On false nothing was begun and ended is not called: the name is unknown, a race is on
    /// already, or the player is not in a car.
    /// </summary>
    public bool TryStart(string race, Action<int> ended)
    {
        if (!races.TryGetValue(race, out RaceMeta? meta) || world.race != null || world is not { sm: not null, player: { state.flags.IsInCar: true, car: { } car } }) return false;
        Stage.Tasks.Forget(Hold(world, meta, car, before: world.sm.GetCurrentState!.GetType().Name, ended));
        return true;
    }

    public bool IsRacer(string race, string person) => races.TryGetValue(race, out RaceMeta? meta) && meta.rivals.Exists(rival => rival.name == person);

    protected override void OnEnabled()
    {
        world.raceHost = this;
    }

    protected override void OnDisabled()
    {
        token?.Cancel();
        // Another host may have taken the place meanwhile, and that one must stay.
        if (world.raceHost == this) world.raceHost = null;
    }

    async Task Hold(GameWorld world, RaceMeta meta, CarView car, string before, Action<int> ended)
    {
        token = new CancellationTokenSource();
        LoadingPanel.Instance?.ShowLoadingPanel();
        // The callbacks below keep this local, so each ends its own director even when the field
        // has moved on to the next.
        RaceDirector held = director = directorTemplate.Spawn<RaceDirector>()!;
        try
        {
            // Add answers false from the second time on, so isKnown is false at the first try and
            // true at each later one, even if the first was given up.
            await held.Prepare(world, new RaceDataContainer { raceMode = RaceMode.Quest, raceMeta = meta, isKnown = !known.Add(meta) }, car, token.Token);
            Register(world, world.sm!);
            givesUp = () => End(world, held, car, before, 0, ended);
            // Only this run is ended; the caller's ended is passed on to the new one and hears
            // nothing yet.
            beginsAnew = () => End(world, held, car, before, 0, _ => Stage.Tasks.Forget(Hold(world, meta, car, before, ended)));
            held.Broken = _ => End(world, held, car, before, 0, ended);
            held.Ended = result =>
            {
                // Read before End, which clears the director that holds the race.
                bool triesAgain = held.Race!.then == EAfterRace.Again;
                // Without a win the place is at least 2, so that 1 always means won and 0 stays
                // free for given up or broken: Place 1 without a win gives 2, Place 4 stays 4.
                End(world, held, car, before, result.IsWon ? 1 : Math.Max(result.Place, 2), triesAgain ? _ => Stage.Tasks.Forget(Hold(world, meta, car, before, ended)) : ended);
            };
            LoadingPanel.Instance?.FadeOut(null);
            // Neither out of the car nor to whoever stands there, but to the screen.
            world.attention?.Take(this, Holds.Everything);
            screen!.Object.Active = true;
            world.sm!.EnterOnNewLayer<StateRaceInit>();
        }
        catch (Exception exception)
        {
            // A cancelled Prepare lands here as well, and the caller is told 0 as after giving up.
            Clog.LogException(exception);
            LoadingPanel.Instance?.FadeOut(null);
            End(world, held, car, before, 0, ended);
        }
    }

    /// <summary>Once for each scene; a later race finds them with its own director.</summary>
    void Register(GameWorld world, GameStateMachine machine)
    {
        if (machine.HasState<StateRaceInit>()) return;
        machine.RegisterState(new StateRaceInit(machine, () => director!));
        machine.RegisterState(new StateRaceActive(world, machine, () => director!));
        machine.RegisterState(new StateRaceFinish(world, machine, () => director!));
        screen = screenTemplate.Spawn<RaceScreen>()!;
        machine.RegisterState(new StateExtendedSettings(machine, screen.Object.GetInTree<SettingsUI>(includeInactive: true)!, pauseGame: true), screen.settings);
        (screen.pause.Leave, screen.pause.BeginAnew) = (() => givesUp?.Invoke(), () => beginsAnew?.Invoke());
    }

    /// <summary>The player sits at the wheel as if nothing had been.</summary>
    void End(GameWorld world, RaceDirector held, CarView car, string before, int place, Action<int> ended)
    {
        held.Clear();
        held.Object.Destroy();
        // If Prepare failed in the first race, Register has not yet spawned the screen.
        if (screen.IsAlive()) screen.Object.Active = false;
        world.attention?.GiveBack(this);
        if (car.IsAlive())
        {
            car.Quorv.StopCompletely();
            car.EnterState(ECarViewState.FreeDrive);
            car.FillBottles(forRace: false);
            car.Quorv.SetCanControl(true);
            car.Quorv.SetEngine(car.State.engineRunning);
            Quorv_SceneManager.Instance.RegisterPlayer(car.Quorv);
        }
        world.sm?.EnterOnNewLayer(before, exitPreviousLayer: true, delay: 0);
        // Last, because ended may launch the next Hold at once, which needs the old director gone
        // and the attention given back.
        ended(place);
    }
}
