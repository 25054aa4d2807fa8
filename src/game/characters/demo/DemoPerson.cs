namespace Kestrum;

/// <summary>Walks and looks for a demo, with what a player has in his hands.</summary>
sealed class DemoPerson
{
    const float Arrived = 0.08f, CornerReached = 0.2f, NearGoal = 0.6f;
    const float Steady = 0.12f;
    const float SecondsUntilStuck = 0.7f, LeastProgress = 0.1f, SecondsAway = 0.4f, Sure = 0.05f, Listens = 0.7f, Kneels = 3;
    const int Tries = 30;

    static readonly Vector2[] stepsAway = [-Vector2.UnitY, -Vector2.UnitX, Vector2.UnitX];

    readonly List<Vector3> way = [];
    int timesStuck;

    /// <summary>In meters, by all of them.</summary>
    public static float Walked { get; private set; }

    static PlayerController Player => PlayerVerbs.Player;
    static Stage Stage => Stage.Current;
    static Vector3 Feet => Player.Transform.Position;

    /// <summary>To where one would stand to handle it.</summary>
    public IEnumerator<Wait> WalkTo(SceneObject thing)
    {
        Vector3 goal = thing.Transform.Position;
        for (int i = 0; i < Tries; i++)
        {
            yield return Wait.For(HearOut(goal));
            using var floor = new DemoFloor(Feet, goal, i);
            if (!floor.FindStandNear(goal, Feet, out Vector3 stand))
            {
                yield return Wait.Seconds(0.5f); // somebody's car may stand in his way
                continue;
            }
            yield return Wait.For(Walk(floor, stand));
            if (Flat(stand - Feet).Length() > NearGoal) continue;
            yield return Wait.For(Turn(() => thing.Transform.Position));
            yield break;
        }
        throw new DemoFailure($"there is no way to '{thing.Name}'");
    }

    /// <summary>Onto a marked place, unless there is nothing to do there any more.</summary>
    public IEnumerator<Wait> StandAt(Vector3 goal, Func<bool>? isNeeded = null)
    {
        for (int i = 0; i < Tries; i++)
        {
            if (isNeeded?.Invoke() == false) yield break;
            using var floor = new DemoFloor(Feet, goal, i);
            if (!floor.FindStandAt(goal, Feet, out Vector3 stand)) continue;
            yield return Wait.For(Walk(floor, stand));
            if (Flat(stand - Feet).Length() < NearGoal) yield break;
        }
        throw new DemoFailure($"there is no way to {goal:0.0}");
    }

    /// <summary>Up or down the stairs, until he is on a level with it.</summary>
    public IEnumerator<Wait> ClimbTo(Vector3 place)
    {
        for (int i = 0; i < Tries; i++)
        {
            yield return Wait.For(HearOut(place));
            if (IsKneeling) yield break;
            using var floor = new DemoFloor(Feet, place, i, climbs: true);
            if (!floor.FindStandNear(place, Feet, out Vector3 stand)) continue;
            yield return Wait.For(Walk(floor, stand));
            if (Vector3.Distance(stand, Feet) < NearGoal) yield break;
        }
        throw new DemoFailure($"there are no stairs from {Feet:0.0} to {place:0.0}");
    }

    public IEnumerator<Wait> Face(Vector3 place) => Turn(() => place);

    /// <summary>Goes to a place from which it can be seen, and bends down if it must.</summary>
    public IEnumerator<Wait> LookAt(SceneObject thing, int tries = Tries)
    {
        if (Target(thing) is not { } entity)
        {
            yield return Wait.For(Turn(() => thing.Transform.Position));
            yield break;
        }
        while (Player.IsComingBack) yield return Wait.Frame;
        var sight = new DemoSight(entity);
        bool isTooFar = false;
        for (int i = 0; i < tries; i++)
        {
            yield return Wait.For(HearOut(thing.Transform.Position));
            // What is seen from here and not meant is tried from elsewhere.
            if (isTooFar || i > 1 || !sight.FindSpot(EyesNow(), out Vector3 spot))
            {
                using var floor = new DemoFloor(Feet, entity.Transform.Position, i);
                if (!sight.FindStand(floor, Feet, skipped: i / 3, out Vector3 stand, out bool crouches))
                {
                    yield return Wait.Seconds(0.1f); // something may still be falling
                    // He may be hemmed in by what he has just handled.
                    if (i % 3 == 2) yield return Wait.For(StepAway());
                    continue;
                }
                yield return Wait.For(Walk(floor, stand));
                yield return Wait.For(Crouch(crouches));
                if (!sight.FindSpot(EyesNow(), out spot)) continue;
            }
            yield return Wait.For(Turn(() => spot));
            for (int frame = 0; frame < 12 && Player.state.entLookAt != entity; frame++) yield return Wait.Frame;
            if (IsHeldUp) i--;
            isTooFar = Player.state.entLookAt == entity && (Player.state.DistanceToCastedObject > CommandFacts.ReachTo(entity, Player.config) || entity is CarTrunk && Player.state.isTooFar);
            if (Player.state.entLookAt != entity || isTooFar) continue;
            // Until then a press is still meant for what he saw before.
            yield return Wait.RealSeconds(PlayerEyes.SecondsToPress + Sure);
            if (Player.state.entLookAt == entity) yield break;
        }
        throw new DemoFailure($"'{thing.Name}' at {thing.Transform.Position:0.0} cannot be seen from anywhere he can stand, such as {Feet:0.0}; in front of him is {PlayerVerbs.Name(Player.state.entLookAt)}");
    }

    static bool IsHeldUp => WorldState.IsDialogue || Stage.Scenes.FindFirst<PopupWidget>() != null;

    static bool IsKneeling => Stage.Scenes.FindFirst<KneelingUI>() != null;

    /// <summary>
    /// Whoever is spoken to in the middle of his work listens first, and reads what is shown to him. What lies in pieces beside his
    /// way he does later.
    /// </summary>
    static IEnumerator<Wait> HearOut(Vector3 goal)
    {
        if (!KeepsHim()) yield break;
        Stand();
        while (KeepsHim())
        {
            yield return Wait.For(PlayerVerbs.Press(WorldState.IsDialogue ? Key.Enter : Key.Escape));
            yield return Wait.RealSeconds(Listens);
        }

        bool KeepsHim() => IsHeldUp || IsKneeling && Vector3.Distance(Player.NearestProp!.Transform.Position, goal) > Kneels;
    }

    static Entity? Target(SceneObject thing) => thing.GetUpwards<Entity>() ?? thing.GetInTree<Entity>();
    static Vector3 EyesNow() => Player.rotatable.Position;
    static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    static IEnumerator<Wait> Crouch(bool wanted)
    {
        if (Player.state.flags.IsCrouching == wanted) yield break;
        yield return Wait.For(PlayerVerbs.Press(Key.C));
        yield return Wait.Seconds(Player.config.CrouchEnterTime + 0.1f);
    }

    /// <summary>Follows the way from corner to corner. What got in the way since is walked round.</summary>
    IEnumerator<Wait> Walk(DemoFloor floor, Vector3 goal)
    {
        if (Player.state.flags.IsCrouching) yield return Wait.For(Crouch(false));
        floor.FindPath(Feet, goal, way);
        for (int i = 1; i < way.Count; i++)
        {
            float reach = i == way.Count - 1 ? Arrived : CornerReached;
            (Vector3 from, double since) = (Feet, Stage.Clock.Seconds);
            while (Flat(way[i] - Feet).Length() > reach)
            {
                Vector3 before = Feet;
                StepTowards(way[i]);
                yield return Wait.Frame;
                Walked += Flat(Feet - before).Length();
                if (Stage.Clock.Seconds - since < SecondsUntilStuck) continue;
                if (Flat(Feet - from).Length() < LeastProgress)
                {
                    yield return Wait.For(StepAway());
                    yield break;
                }
                (from, since) = (Feet, Stage.Clock.Seconds);
            }
        }
        Stand();
        yield return Wait.Frame;
    }

    static void StepTowards(Vector3 goal)
    {
        Vector3 toGoal = Flat(goal - Feet);
        // The last steps go sideways, as one does in front of a shelf.
        bool turns = toGoal.Length() > NearGoal;
        float aside = MathF.IEEERemainder(MathF.Atan2(toGoal.X, toGoal.Z) * 180 / MathF.PI - Player.Transform.WorldAngles.Y, 360);
        TurnBy(turns ? new Vector2(aside, 8 - PitchNow()) : default, share: 0.2f);

        Vector3 local = Vector3.Normalize(Player.Transform.DirectionToLocal(toGoal));
        bool mayWalk = !turns || MathF.Abs(aside) < 50;
        DemoThumbs.Walk(!mayWalk ? default : new Vector2(turns ? 0 : Step(local.X), Step(local.Z)));

        static float Step(float share) => MathF.Abs(share) > 0.38f ? MathF.Sign(share) : 0;
    }

    /// <summary>Out of where he got stuck: back, then to one side, then to the other.</summary>
    IEnumerator<Wait> StepAway()
    {
        Stand();
        DemoThumbs.Walk(stepsAway[timesStuck++ % 3]);
        yield return Wait.Seconds(SecondsAway);
        Stand();
    }

    static void Stand() => DemoThumbs.Rest();

    static IEnumerator<Wait> Turn(Func<Vector3> target)
    {
        int steady = 0;
        for (int frame = 0; frame < 240 && steady < 4; frame++)
        {
            steady = TurnABit(target()) < Steady ? steady + 1 : 0;
            yield return Wait.Frame;
        }
        DemoThumbs.Rest();
    }

    /// <summary>As far as a hand does it in a moment. Tells how many degrees there were to go.</summary>
    internal static float TurnABit(Vector3 target)
    {
        Vector3 toTarget = target - EyesNow();
        float yaw = MathF.Atan2(toTarget.X, toTarget.Z) * 180 / MathF.PI, pitch = -MathF.Atan2(toTarget.Y, Flat(toTarget).Length()) * 180 / MathF.PI;
        var left = new Vector2(MathF.IEEERemainder(yaw - Player.Transform.WorldAngles.Y, 360), pitch - PitchNow());
        TurnBy(left, share: 0.3f);
        return left.Length();
    }

    static float PitchNow() => MathF.IEEERemainder(Player.rotatable.LocalAngles.X, 360);

    /// <summary>By a share of what is left, so that the hand slows down towards the end.</summary>
    static void TurnBy(Vector2 degrees, float share)
    {
        DemoThumbs.Look(degrees * share / Player.Head.DegreesPerPixel);
    }
}
