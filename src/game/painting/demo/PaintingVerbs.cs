namespace Kestrum;

/// <summary>What demos can do with the tools for surfaces.</summary>
[DemoVerbs]
static class PaintingVerbs
{
    const float Patience = 4, WholeBody = 600; // seconds for one patch, and for the largest surface
    const float Near = 0.09f; // a stroke is that wide at least
    const int Rounds = 4;

    public static IEnumerable<DemoVerb> All =>
    [
        new("work off THING", step => WorkOff(CanvasOf(step.Text), float.PositiveInfinity)) { Patience = WholeBody },
        new("work on THING for NUMBER", step => WorkOff(CanvasOf(step.Text), step.Number)),
        new("wash THING clean", step => WashClean(step.Thing.Get<PaintableSurface>() ?? throw new DemoFailure("nobody washes that"))) { Patience = WholeBody },
        DemoVerb.Expect("washed THING", step => step.Thing.Get<PaintableSurface>() is { Dirtiness: 0 }),
        DemoVerb.Do("start working", _ => Stage.Current.Input.Hold(Key.E, true)),
        DemoVerb.Do("stop working", _ => Stage.Current.Input.Hold(Key.E, false)),
        new("choose the color TEXT", step => ChooseColor(step.Text)),
        DemoVerb.Expect("THING done over NUMBER", step => CanvasOf(step.Text).GetCoverage() * 100 > step.Number),
        DemoVerb.Expect("THING done under NUMBER", step => CanvasOf(step.Text).GetCoverage() * 100 < step.Number),
        DemoVerb.Expect("work WORD", step => Assembler.Surfaces.SurfaceJob?.Work.ToString().Equals(step.Text, StringComparison.OrdinalIgnoreCase) == true),
        DemoVerb.Expect("no work left", _ => Assembler.Surfaces.SurfaceJob == null),
    ];

    static CarAssembler Assembler => PlayerVerbs.Player.assembler ?? throw new DemoFailure("there is no car here");
    static PaintCanvas CanvasOf(string part) => Assembler.Surfaces.PaintCanvases.Find(canvas => canvas.entityUID == part) ?? throw new DemoFailure($"nobody wants '{part}' worked on");

    /// <summary>Out of the tin that looks most like it, with the gun in his hand.</summary>
    static IEnumerator<Wait> ChooseColor(string text) => Color.TryParse(text, out Color color) ? ChooseColor(color) : throw new DemoFailure($"'{text}' is no color");

    internal static IEnumerator<Wait> ChooseColor(Color color)
    {
        const float UntilOpen = 0.5f;
        if (!PlayerVerbs.Player.state.IsHolding(out PaintGun? _)) throw new DemoFailure("he holds no spray gun");
        // Where there is nothing to paint, one has to go to them.
        if (PlayerVerbs.Player.state.otherCommand != ECommand.UseOther) yield return Wait.For(new DemoPerson().LookAt(Stage.Current.Scenes.FindFirst<PaintCan>()!.Object));
        yield return Wait.For(PlayerVerbs.Press(PlayerVerbs.Player.state.otherCommand == ECommand.UseOther ? Key.F : Key.E));
        yield return Wait.Seconds(UntilOpen);
        SceneObject tins = (Stage.Current.Scenes.FindFirst<PaintCanUI>() ?? throw new DemoFailure("the tins stay closed")).Object;
        yield return Wait.For(InterfaceVerbs.Click(tins.FindBelow("shelf")!.Children.MinBy(tin => Brush.ColorDistance(tin.GetInTree<Image>()!.Color, color))!));
        if (tins.Active) yield return Wait.For(InterfaceVerbs.Click(tins.FindBelow("done")!));
        yield return Wait.Seconds(UntilOpen);
    }

    /// <summary>What he works with is the trigger of a gamepad if his finger lies on it already.</summary>
    static Key Trigger => Stage.Current.Input.IsHeld(Key.RightTrigger) ? Key.RightTrigger : Key.E;

    /// <summary>One holds a key down as long as one works; a finger taps when it begins and when it ends.</summary>
    static IEnumerator<Wait> Work(Key trigger, bool on)
    {
        bool works = PlayerVerbs.Player.state.IsHolding(out PaintInstrument? tool) && tool.active;
        if (!Stage.Current.Input.HasTouchScreen) Stage.Current.Input.Hold(trigger, on);
        else if (works != on) yield return Wait.For(PlayerVerbs.Press(Key.E));
        yield return Wait.Frame;
    }

    /// <summary>In lines from top to bottom, as often as it takes.</summary>
    static IEnumerator<Wait> WashClean(PaintableSurface sign)
    {
        const float Line = 0.11f, Before = 1.4f; // meters
        Bounds board = sign.Object.Get<MeshView>()!.Mesh!.Bounds;
        bool isAcrossX = board.Size.X > board.Size.Z;
        // From right before it, on the side that he sees.
        Vector3 middle = sign.Transform.PointToWorld(board.Center), ahead = sign.Transform.DirectionToWorld(isAcrossX ? Vector3.UnitZ : Vector3.UnitX);
        if (Vector3.Dot(PlayerVerbs.Player.Transform.Position - middle, ahead) < 0) ahead = -ahead;
        yield return Wait.For(new DemoPerson().StandAt(middle + ahead * Before));
        for (int round = 0; round < Rounds && sign.Dirtiness > 0; round++)
            for (float height = board.Max.Y; height > board.Min.Y && sign.Dirtiness > 0; height -= Line)
                for (float across = 0; across <= 1; across += Line / MathF.Max(board.Size.X, board.Size.Z))
                {
                    Vector3 spot = sign.Transform.PointToWorld(new Vector3(
                        isAcrossX ? float.Lerp(board.Min.X, board.Max.X, across) : board.Center.X, height, isAcrossX ? board.Center.Z : float.Lerp(board.Min.Z, board.Max.Z, across)));
                    while (DemoPerson.TurnABit(spot) >= 3) yield return Wait.Frame;
                    yield return Wait.For(Work(Trigger, true));
                }
        yield return Wait.For(Work(Trigger, false));
        DemoThumbs.Rest();
        if (sign.Dirtiness > 0) throw new DemoFailure($"{sign.Dirtiness:P0} of the dirt is still there");
    }

    /// <summary>Goes from patch to patch like a person who sees them, with the button held, and round the car where he must.</summary>
    internal static IEnumerator<Wait> WorkOff(PaintCanvas canvas, float seconds)
    {
        double until = Stage.Current.Clock.Seconds + seconds;
        SurfaceJob? job = Assembler.Surfaces.SurfaceJob;
        Key trigger = Trigger;
        Vector3 place = PlayerVerbs.Player.Eyes.GetRay().From;
        List<Vector3> tried = [];
        int rounds = 0;
        bool isInVain = false;
        while (Stage.Current.Clock.Seconds < until && Assembler.Surfaces.SurfaceJob == job && canvas.FindOpenPatch(place, out place))
        {
            if (isInVain || !IsSeen(canvas, PlayerVerbs.Player.Eyes.GetRay().From, place))
            {
                yield return Wait.For(Work(trigger, false));
                if (FindStand(canvas, place, tried) is not { } stand)
                {
                    // He never stands quite where he wanted to: another time it may do.
                    if (++rounds > Rounds) throw new DemoFailure($"the patch at {place:0.00} can be seen from nowhere");
                    tried.Clear();
                    yield return Wait.Frame;
                    continue;
                }
                tried.Add(stand);
                isInVain = false;
                // The last spots come along by themselves, while he still walks to them.
                yield return Wait.For(new DemoPerson().StandAt(stand with { Y = PlayerVerbs.Player.Transform.Position.Y }, () => Assembler.Surfaces.SurfaceJob == job));
                continue;
            }
            double since = Stage.Current.Clock.Seconds;
            while (canvas.FindOpenPatch(place, out Vector3 next) && next == place && Assembler.Surfaces.SurfaceJob == job)
            {
                // Along a surface one sees it and does not get at it.
                isInVain = Stage.Current.Clock.Seconds > since + Patience;
                if (isInVain || Stage.Current.Clock.Seconds > until) break;
                bool isAimed = DemoPerson.TurnABit(place) < 3;
                yield return isAimed ? Wait.For(Work(trigger, true)) : Wait.Frame;
            }
            if (!isInVain) tried.Clear();
        }
        yield return Wait.For(Work(trigger, false));
        DemoThumbs.Rest();
        yield return Wait.Frame;
    }

    static bool IsSeen(PaintCanvas canvas, Vector3 eyes, Vector3 place) =>
        Vector3.Distance(eyes, place) < PaintSurface.ArmLength && canvas.Stage.Physics.Ray(eyes, place - eyes, PaintSurface.CastDistance, PaintSurface.Hiding, out Hit hit)
        && hit.Object == canvas.Object && Vector3.Distance(hit.Point, place) < Near;

    static Vector3? FindStand(PaintCanvas canvas, Vector3 place, List<Vector3> tried)
    {
        (Vector3 best, float nearest) = (default, float.MaxValue);
        Vector3 now = PlayerVerbs.Player.Eyes.GetRay().From;
        foreach (Vector3 eyes in Assembler.Surfaces.StandingPlaces!.Eyes)
            if (Vector3.DistanceSquared(eyes, now) is var distance && distance < nearest && !tried.Contains(eyes) && IsSeen(canvas, eyes, place))
                (best, nearest) = (eyes, distance);
        return nearest < float.MaxValue ? best : null;
    }
}
