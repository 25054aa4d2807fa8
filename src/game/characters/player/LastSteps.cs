namespace Kestrum;

/// <summary>Whoever asks for something a few steps away is taken there, and has it as soon as he arrives. While he walks himself only his wish is kept.</summary>
public sealed class LastSteps(PlayerController player)
{
    /// <summary>In seconds: for the longest way, without coming nearer, until the wish of somebody is forgotten who walks himself, or whose eyes are still on the way, and for a step aside.</summary>
    const float Longest = 8, HeldUp = 0.5f, Remembers = 1.5f, Aside = 0.7f;

    /// <summary>In meters: what counts as nearer, how far ahead he looks for the floor, and how deep he steps down.</summary>
    const float Nearer = 0.05f, Ahead = 0.5f, KneeHigh = 0.6f, DeepestStep = 1;

    /// <summary>In meters: the end of a step aside.</summary>
    const float SlowsDown = 0.25f;

    /// <summary>In meters and seconds: what counts as being at a corner, and how soon he sees that a cabinet stands before him.</summary>
    const float AtCorner = 0.2f, SeesIt = 0.15f;

    /// <summary>In meters: from there the way that was shut may be free.</summary>
    const float Elsewhere = 0.6f;

    Entity? goal, shut;

    /// <summary>Through it he reaches into the cabin from his side, though the place may lie nearer to the other one.</summary>
    DoorCarPart? door;

    ECommand wanted;
    Vector3 shutFrom;
    Vector3? aside;
    double until, nearestAt;
    float nearest;
    bool walksHimself, isAtEnd, hasLookedRound;

    /// <summary>Corners of his way past what stands between.</summary>
    readonly List<Vector3> past = [];

    /// <summary>The very spot that he looked at.</summary>
    Transform Spot => field ??= new SceneObject("what he goes to").Transform;

    double Now => player.Stage.Clock.Seconds;

    /// <summary>As far as he knows.</summary>
    public bool IsFree(Entity thing) => thing != shut || Vector3.DistanceSquared(player.Transform.Position, shutFrom) > Elsewhere * Elsewhere;

    public void Begin(Entity thing, Vector3 spot, ECommand command)
    {
        (goal, wanted, walksHimself, isAtEnd, until, nearest, nearestAt) = (thing, command, false, false, Now + Longest, float.MaxValue, Now);
        hasLookedRound = false;
        past.Clear();
        door = thing is CarPartGhost && player is { car: { } car, state.HeldPart: { } held } ? car.Doors.DoorTo(held.PlaceID, player.Transform.Position, out _) : null;
        Spot.Position = spot;
        player.Head.FocusOn(Spot, float.MaxValue);
    }

    /// <summary>With his eyes on that, until he walks himself.</summary>
    public void GoAside(Vector3 way, Vector3 spot)
    {
        (aside, until) = (player.Transform.Position + way, Now + Aside);
        Spot.Position = spot;
        player.Head.FocusOn(Spot, float.MaxValue);
    }

    public bool IsGoingAside => aside != null;

    /// <summary>What the key has promised, once he is there; none until then.</summary>
    /// <param name="main">What it does from here. It may be something else by now, and his wish that of the other key.</param>
    public ECommand TakeWish(Entity? seen, ECommand main, ECommand other)
    {
        if (goal == null || seen != goal) return ECommand.None;
        // What he brings to a shut trunk goes in after that is open, and at a door it goes onto the seat.
        ECommand wish = main == wanted || (wanted, main) is (ECommand.PutIntoTrunk, ECommand.OpenClose) or (ECommand.OpenClose, ECommand.PutIntoTrunk) ? main : other == wanted ? other : ECommand.None;
        if (wish != ECommand.None) Forget();
        return wish;
    }

    /// <param name="own">Where his keys lead him, which goes first.</param>
    public Vector2 Lead(Vector2 own)
    {
        if (aside != null) return StepAside(own);
        if (goal == null) return own;
        if (own != default && !walksHimself)
        {
            (walksHimself, until) = (true, Now + Remembers);
            player.Head.StopFocusIfTarget(Spot);
        }
        if (!goal.IsAlive() || Now > until)
        {
            if (isAtEnd) (shut, shutFrom) = (goal, player.Transform.Position);
            Forget();
        }
        if (goal == null || walksHimself || isAtEnd) return own;
        Vector3 from = player.Transform.Position, next = door.IsAlive() ? door.heldPart.GetWorldInstalledAimPosition() : Spot.Position;
        float distance = (next - from).XZDistance();
        if (past.Count > 0) (next, distance) = (past[0], (past[0] - from).XZDistance());
        else if (player.car is { } car && new WayRoundCar(car) is var round && round.Next(from, next) is var corner && corner != next) (next, distance) = (corner, round.Walk(from, next));
        if (past.Count > 0 && distance < AtCorner)
        {
            past.RemoveAt(0);
            nearest = float.MaxValue;
            return own;
        }
        if (distance < nearest - Nearer) (nearest, nearestAt) = (distance, Now);
        Vector3 way = (next - from).XZPlaneNormalized();
        if (Now - nearestAt > SeesIt && !hasLookedRound)
        {
            hasLookedRound = true;
            player.world.workplace?.FindWay(from, next, past);
            (nearest, nearestAt) = (float.MaxValue, Now);
            return own;
        }
        if (Now - nearestAt < HeldUp && IsFloor(from + Ahead * way)) return new Vector2(Vector3.Dot(way, player.Transform.Right), Vector3.Dot(way, player.Transform.Forward));
        // Something stands before it. Once he looks straight at it he may reach it from here.
        (isAtEnd, until) = (true, Now + Remembers);
        return own;
    }

    Vector2 StepAside(Vector2 own)
    {
        Vector3 way = (aside!.Value - player.Transform.Position) with { Y = 0 };
        float far = way.Length();
        if (own == default && Now < until) return far < Nearer || !IsFloor(player.Transform.Position + way) ? default : new Vector2(Vector3.Dot(way, player.Transform.Right), Vector3.Dot(way, player.Transform.Forward)) / MathF.Max(far, SlowsDown);
        aside = null;
        player.Head.StopFocusIfTarget(Spot);
        return own;
    }

    void Forget()
    {
        goal = null;
        player.Head.StopFocusIfTarget(Spot);
    }

    bool IsFloor(Vector3 place) =>
        player.Stage.Physics.Ray(place + KneeHigh * Vector3.UnitY, -Vector3.UnitY, KneeHigh + DeepestStep, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), out _);
}
