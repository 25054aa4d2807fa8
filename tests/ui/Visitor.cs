using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Where somebody is: a scene, what he does there, and the screen that lies on top.</summary>
readonly record struct Place(string Scene, string Doing, string OnTop)
{
    public override string ToString() => $"{Scene}, {Doing}{(OnTop == "" ? "" : $", '{OnTop}'")}";
}

/// <summary>Something he can do there. False when that is not possible any more.</summary>
sealed record Deed(string Name, Func<bool> Do);

/// <summary>Somebody who plays the real game with one device only: mouse and keys, a pad, or a finger.</summary>
sealed class Visitor : IDemoGame
{
    const float Frame = 1f / 30, Moment = 0.35f, Glance = 0.15f, Expecting = 5, Longest = 120, Near = 9, Patience = 6;
    const int Tries = 2;
    const string Yard = "desert";

    /// <summary>They would take the car apart.</summary>
    static readonly ECommand[] work = [ECommand.None, ECommand.Install, ECommand.Uninstall];

    readonly Stage stage;
    readonly HashSet<string> outOfSight = [];
    InputDevice device;
    Place settled;
    SceneObject? wanted;

    public Visitor(Stage stage, InputDevice device)
    {
        this.stage = stage;
        var window = new InterfaceInput(stage);
        stage.On(Phase.Input, _ => window.PassOn());
        stage.Input.HasTouchScreen = device == InputDevice.Touch;
        Pick(device);
    }

    /// <summary>Some of what lies about: several visitors can share it.</summary>
    public (int First, int Step) Things { get; set; } = (0, 1);

    /// <summary>Mouse and keys or a pad. Places look different for fingers, so these must be there from the start.</summary>
    public void Pick(InputDevice device)
    {
        this.device = device;
        if (device != InputDevice.Touch) Hold(device == InputDevice.Gamepad ? Key.LeftStick : Key.LeftAlt);
    }

    /// <summary>He waits for screens that take long to read, and so three times as long for everything.</summary>
    public bool IsPatient { get; set; }

    public IEnumerable<DemoVerb> Verbs => [new("expect seen", _ => new DemoPerson().LookAt(wanted!, Tries)) { Patience = Patience }, Cheats.Verb];
    public void TakePicture(string name) { }

    public Place Here => new(stage.Scenes.Active.Name, Doing, stage.Interface.Focus.Topmost()?.Object.Path ?? "");

    /// <summary>He walks or drives, and no screen lies over that.</summary>
    public bool IsInWorld => GameWorld.Self.attention is { } attention ? attention.IsFree(Holds.Mouse) && !WorldState.IsDialogue : stage.Scenes.Active.Name != "main_menu" && stage.Clock.TimeScale > 0;

    public bool HasFullHands => GameWorld.Self.player is { } player && player.IsAlive() && player.DoMove && player.state.HoldsSomething();

    /// <summary>Something has begun, and its screen is still being read.</summary>
    bool IsExpecting => Here.Scene == "main_menu" ? Here is { OnTop: "", Doing: not nameof(StateGarageMenu) } : Here.OnTop == settled.OnTop && GameWorld.Self.player is { DoMove: false, state.flags.IsInCar: false } player && player.IsAlive();

    string Doing
    {
        get
        {
            string doing = GameWorld.Self.race != null ? "race" : GameWorld.Self.sm?.GetCurrentState?.GetType().Name ?? "";
            if (stage.Clock.TimeScale == 0) doing += " (the game stands still)";
            if (GameWorld.Self.player is not { } player || !player.IsAlive()) return doing;
            if (player.state.flags.IsInCar) doing += " at the wheel";
            else if (!player.DoMove) doing += " busy";
            if (player.state.entHeldMain is { } held) doing += $" with a {held.type}";
            return doing;
        }
    }

    public IEnumerable<Deed> Deeds()
    {
        // Whoever is done in the yard goes home by this button anyway, and to load the yard once more takes long.
        SceneObject? home = stage.Scenes.Active.Name == Yard ? stage.Scenes.FindFirst<SettingsUI>()?.menuBtn?.Object : null;
        foreach (string path in All().Where(control => control.Object != home && IsInReach(control)).Select(control => control.Object.Path).Distinct()) yield return new Deed($"'{path}'", () => Press(path));
        if (!IsInWorld) yield break;
        // Who walks or drives has all his keys.
        if (device != InputDevice.Touch)
            foreach (Key key in Enum.GetValues<Key>().Where(key => device == InputDevice.Gamepad ? key >= Key.CrossUp : key is Key.Escape or Key.Tab or >= Key.Digit0 and <= Key.Z))
            {
                yield return new Deed($"the key {key}", () => Use(key));
                if (key is >= Key.CrossUp and < Key.RightStick) yield return new Deed($"R3 and {key}", () => Use(Key.RightStick, key));
            }
        if (GameWorld.Self.player is not { DoMove: true } player || player.state.HoldsSomething()) yield break;
        var things = new List<Entity>();
        stage.Scenes.FindAll(things);
        things.RemoveAll(thing => thing == player || thing is CarPart and not DoorCarPart || Vector3.Distance(thing.Transform.Position, player.Transform.Position) > Near);
        if (player.assembler?.GetCurrentPart("door fl") is { } door) yield return new Deed("the driver's seat", () => (door.Flags.isOpen || Use("door fl", Key.E, state => state.mainCommand)) && (player.state.flags.IsInCar || Use("seat l", Key.E, state => state.mainCommand)));
        // One of each kind.
        Entity[] kinds = [.. things.OrderBy(thing => thing.Object.Name).DistinctBy(thing => (thing.GetType(), thing.type, thing is NpcController ? thing.nameId : ""))];
        foreach (Entity thing in kinds.Where((thing, i) => thing is DoorCarPart || i % Things.Step == Things.First))
        {
            string name = thing.Object.Name;
            yield return new Deed($"{name} with E", () => Use(name, Key.E, state => state.mainCommand));
            yield return new Deed($"{name} with F", () => Use(name, Key.F, state => state.otherCommand));
        }
    }

    /// <summary>Puts down what he carries, gets out of a car, or does what the key for back does. False when his device has no way for it.</summary>
    public bool GoBack()
    {
        if (HasFullHands && Use(device == InputDevice.Gamepad ? Key.West : Key.F) && !HasFullHands) return true;
        if (IsInWorld && GameWorld.Self.player is { state.flags.IsInCar: true } player && player.IsAlive())
            return device == InputDevice.Touch ? All().Find(control => control.Object.Name is "get out" or "second hand" && IsInReach(control)) is { } door && Press(door.Object.Path) : Use(device == InputDevice.Gamepad ? Key.West : Key.F);
        if (device == InputDevice.Touch) return stage.Interface.Focus.Topmost() is { } way && WayBack(way) is { } button && Press(button.Object.Path);
        return Use(device == InputDevice.Keyboard ? Key.Escape : IsInWorld ? Key.Start : Key.East);
    }

    /// <summary>What keeps him from using the screen that lies on top; null when nothing does.</summary>
    public string? Trouble()
    {
        if (stage.Input.CapturesPointer || stage.Interface.Focus.Topmost() is not { Rect.Canvas: { } page }) return null;
        foreach (Control control in All().Where(control => control.IsUsable && control.Rect.Canvas == page))
            if (stage.Interface.Pointers.Find(control.Rect.OnScreen.Center) is { } above && !above.IsWithin(page.Object))
                return $"'{above.Path}' lies over '{control.Object.Path}'";
        if (device != InputDevice.Gamepad || IsInWorld) return null;
        Use(Key.CrossDown);
        return stage.Interface.Focus.Control is { IsUsable: true } ? null : "the pad has nothing in its focus";
    }

    /// <summary>By the settings, and by answering whoever asks whether he really wants to.</summary>
    public bool GoHome()
    {
        const int mostSteps = 60; // while a race begins, it cannot be stopped
        for (int i = 0; i < mostSteps && (Here.Scene, Here.Doing, Here.OnTop) != ("main_menu", nameof(StateGarageMenu), ""); i++)
        {
            if (stage.Scenes.FindFirst<SettingsUI>()?.menuBtn is { } home && Press(home.Object.Path)) continue;
            // Whoever asks whether he really wants to go has a second button for that.
            if (All().Find(control => control.Object.Name == "give up" && IsInReach(control)) is { } yes) Press(yes.Object.Path);
            else if (!GoBack()) return false;
        }
        return Here.Doing == nameof(StateGarageMenu);
    }

    /// <summary>Until nothing loads and nothing moves any more.</summary>
    public void Settle()
    {
        double began = stage.Clock.RealSeconds, still = began;
        for (Place before = settled; stage.Clock.RealSeconds < still + (before == settled ? Glance : Moment);)
        {
            stage.RunFrame(Frame);
            bool isBusy = IsPatient && stage.Clock.RealSeconds < began + Expecting && IsExpecting || WorldState.IsSceneLoading || LoadingPanel.Instance?.IsCovering == true || stage.Scenes.FindFirst<SponsorCard>() != null;
            if (isBusy) Thread.Sleep(5); // files are read beside the game
            if (isBusy || Here != before) (before, still) = (Here, stage.Clock.RealSeconds);
            if (stage.Clock.RealSeconds > began + Longest) Assert.Fail($"{this} waits for ever at {Here}");
        }
        settled = Here;
    }

    public void Cheat(string text) => Run($"cheat \"{text}\"");

    public override string ToString() => device switch { InputDevice.Gamepad => "a pad", InputDevice.Touch => "a finger", _ => "mouse and keys" };

    bool Press(string path)
    {
        if (All().FirstOrDefault(control => control.Object.Path == path && IsInReach(control)) is not { } control) return false;
        if (control.Object.GetUpwards<ScrollView>(includeSelf: false) is { } list) list.Show(control.Rect);
        Vector2 middle = SpotOn(control)!.Value;
        switch (device)
        {
            case InputDevice.Gamepad:
                stage.Interface.Focus.Take(control);
                Hold(Key.South);
                break;
            case InputDevice.Touch:
                stage.Input.ReportTouch(0, middle, isDown: true);
                stage.RunFrame(Frame);
                stage.Input.ReportTouch(0, middle, isDown: false);
                break;
            default:
                stage.Input.ReportPointer(middle, Vector2.Zero);
                stage.RunFrame(Frame);
                Hold(Key.LeftButton);
                break;
        }
        Settle();
        return true;
    }

    bool Use(params Key[] keys)
    {
        Hold(keys);
        Settle();
        return true;
    }

    bool Use(string name, Key key, Func<PlayerState, ECommand> command)
    {
        var things = new List<Entity>();
        stage.Scenes.FindAll(things);
        wanted = things.Find(thing => thing.Object.Name == name)?.Object;
        if (wanted == null || outOfSight.Contains(name) || !IsInWorld) return false;
        bool isSeen = Run("expect seen");
        if (!IsInWorld) return true; // on the way there he came to a door that asks him something
        if (!isSeen) outOfSight.Add(name);
        else if (!work.Contains(command(GameWorld.Self.player!.state))) return Use(key);
        return false;
    }

    bool Run(string step)
    {
        DemoScript script = DemoScript.Read("visit", step, this, out List<Mistake> mistakes);
        Assert.Empty(mistakes);
        DemoRun run = DemoRun.Start(script, this);
        while (!run.IsDone)
        {
            stage.RunFrame(Frame);
            if (WorldState.IsSceneLoading) Thread.Sleep(1);
        }
        Settle();
        return run.Failure == null;
    }

    void Hold(params Key[] keys)
    {
        foreach (Key key in keys)
        {
            stage.Input.Report(key, true);
            stage.RunFrame(Frame);
        }
        foreach (Key key in keys) stage.Input.Report(key, false);
        stage.RunFrame(Frame);
    }

    /// <summary>The button that does what the key does.</summary>
    Control? WayBack(Back way)
    {
        Delegate[] does = [.. ((ISignal)way.Pressed).Connections];
        return All().Find(control => IsInReach(control) && does.Any(one => one.Target == control || control is Button button && ((ISignal)button.Clicked).Connections.Contains(one)));
    }

    List<Control> All()
    {
        var controls = new List<Control>();
        stage.Scenes.FindAll(controls);
        return controls;
    }

    bool IsInReach(Control control) => control.IsUsable && !stage.Input.CapturesPointer && SpotOn(control) != null;

    /// <summary>In its middle, or where else one sees it.</summary>
    Vector2? SpotOn(Control control)
    {
        Area area = control.Rect.OnScreen;
        foreach (Vector2 share in new[] { new Vector2(0.5f), new(0.5f, 0.95f), new(0.5f, 0.05f) })
            if (stage.Interface.Pointers.Find(area.Min + area.Size * share)?.IsWithin(control.Object) == true) return area.Min + area.Size * share;
        return null;
    }
}
