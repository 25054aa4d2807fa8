namespace Kestrum;

/// <summary>A stranger in the workshop: he knows nothing about cars and does what the markers say, one after the other.</summary>
static class GuideVerbs
{
    const int TriesForEach = 4;
    const float UntilNext = 1.5f, WholeCar = 1200;

    public static IEnumerable<DemoVerb> All =>
    [
        new("follow the guide", _ => Follow(1)) { Patience = WholeCar },
        new("follow the guide up to NUMBER", step => Follow(step.Number / 100)) { Patience = WholeCar },
        DemoVerb.Expect("marker TEXT", step => Marker.active && Marker.message == step.Text),
        DemoVerb.Expect("no marker", _ => !Marker.active),
    ];

    static PlayerController Player => PlayerVerbs.Player;
    static AssemblingHelpMarker Marker => GameWorld.Self.assemblingScene?.help?.nextCarPartMarker ?? throw new DemoFailure("nobody guides him here");

    /// <summary>Until so much of the car is done; a whole car also wants its liquids.</summary>
    static IEnumerator<Wait> Follow(float progress)
    {
        int tries = 0, version = -1;
        while (progress >= 1 || Player.assembler!.Container.progress.Value < progress)
        {
            for (double latest = Stage.Current.Clock.Seconds + UntilNext; !Marker.active && Stage.Current.Clock.Seconds < latest;) yield return Wait.Frame;
            if (!Marker.active) yield break;
            tries = Marker.Version == version ? tries + 1 : 0;
            version = Marker.Version;
            if (tries == TriesForEach) throw new DemoFailure($"'{Marker.message}' leads nowhere: {PlayerVerbs.Describe(Player.state)}");
            Clog.Log($"[Guide] {Stage.Current.Clock.Seconds:0}: {Marker.message}");
            yield return Wait.For(Obey(Marker.hint, Marker.worldTransform!.Object));
            yield return Wait.Frame;
        }
    }

    static IEnumerator<Wait> Obey(EStepHint hint, SceneObject target)
    {
        Entity? thing = target.GetUpwards<Entity>();
        return hint switch
        {
            EStepHint.Grab when thing != null => PlayerVerbs.Take(thing),
            EStepHint.Drop => PlayerVerbs.DropIt(),
            EStepHint.Install when Player.state.HeldPart != null => PlayerVerbs.Fit(),
            EStepHint.Install => Do(target, ECommand.InstallFuelGun),
            EStepHint.ScrewDown when thing is MainCarPart part => PlayerVerbs.Tighten(part),
            EStepHint.Balance when Player.state.HoldsSomething() => Do(target, ECommand.AttachWheelToBalancer),
            EStepHint.Balance => Balance(target),
            EStepHint.Open => Do(target, ECommand.OpenClose),
            EStepHint.ChargeBattery => Do(target, ECommand.BeginCharging),
            _ => throw new DemoFailure($"he does not know how to '{Marker.message}'"),
        };
    }

    static IEnumerator<Wait> Do(SceneObject target, ECommand command)
    {
        yield return Wait.For(new DemoPerson().LookAt(target));
        yield return Wait.For(PlayerVerbs.Command(command));
        yield return Wait.Seconds(1);
    }

    static IEnumerator<Wait> Balance(SceneObject machine)
    {
        yield return Wait.For(Do(machine, ECommand.EnterBalancing));
        yield return Wait.For(MachineVerbs.StopTheWeight());
        yield return Wait.Seconds(1);
    }
}
