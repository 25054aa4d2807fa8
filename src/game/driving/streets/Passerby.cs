namespace Kestrum;

/// <summary>
/// Somebody in the street: he sits, waits, or walks to and fro. He looks before he crosses, steps back from cars, and gets up
/// again when one was faster. He takes one snowball well.
/// </summary>
public sealed class Passerby : Component
{
    internal const float Arrives = 0.15f; // metres
    const float Walks = 1.25f, Runs = 3.2f, Turns = 7; // m/s, shares a second
    const float KneeHigh = 0.6f, DeepestStep = 1.5f;
    const float SeesAhead = 1.6f, TooClose = 2.1f, TooCloseToSeat = 1.25f; // seconds, metres
    const float SeesOthers = 2.5f, ElbowRoom = 0.6f, HalfACar = 2.25f, HalfACarAcross = 0.95f, Knocks = 2.5f;
    const float Lies = 2.4f, Rises = 2.6f, LooksAfter = 2.5f;
    const float WipesFace = 3.3f, Grudge = 12;
    const float CrossesIn = 6.5f, RoadSide = 5.2f, CarInWay = 3.6f;
    const float Beside = 2, BesideEnds = 3.3f;
    const float StaysToTalk = 1.5f;

    public Template person = null!;

    /// <summary>A movement such as "Sit Bench"; without one he stands, or walks his way.</summary>
    public string does = "";

    /// <summary>Behind a counter no car reaches him.</summary>
    public bool isSheltered;

    /// <summary>Where he walks from here, and back.</summary>
    public List<Vector3> way = [];

    /// <summary>Seconds that he stays at both ends.</summary>
    public float pause = 7;

    readonly List<Vector3> errand = [];
    readonly RoadUser onRoad = new() { IsOnFoot = true, IsAway = true, HalfLength = 0.35f, HalfWidth = 0.35f };
    SceneObject? body;
    Animator moves = null!;
    CapsuleCollider skin = null!;
    Stranger? spoken;
    TrafficRoad? road;
    int next, step = 1;
    float waits, shaken, lies;
    double lastSnowball = double.NegativeInfinity;
    string fell = "";
    bool isSeated, runs, isAtCar;
    Remarks? always, whileDancing;

    // Out of a car's way, or of somebody who runs from one.
    Vector3 flees, pushed;

    // Whoever comes up to him has his attention for a moment.
    float listens;
    Vector3 speaker;

    // Where somebody has called him.
    Transform? watched;
    string dance = "";
    int errandStep;

    internal bool IsDancing { get; private set; }

    public bool IsHere => body is { Active: true };
    internal Vector3 Place => body!.Transform.Position;

    /// <summary>He lives nowhere here.</summary>
    internal bool IsGuest { get; init; }
    internal bool IsInvited => watched != null && lies <= 0;
    internal bool CanCome => errand.Count == 0 && lies <= 0 && shaken <= 0;
    internal Vector3 Home => errand.Count > 0 ? errand[0] : Place;
    internal Vector3 Goes => errand.Count > 0 ? errand[^1] : Place;

    /// <summary>A guest who is back where he came from, and seen by nobody.</summary>
    internal bool IsDone => IsGuest && errand.Count == 0 && !StreetParty.IsSeen(Place);

    /// <summary>He walks there and dances before it until he is let go.</summary>
    internal void Invite(List<Vector3> path, string dance, Transform before)
    {
        errand.Clear();
        errand.AddRange(path);
        (errandStep, this.dance, watched) = (0, dance, before);
        if (isSeated) moves.Set(does, isSeated = false);
    }

    /// <summary>Wherever he is, or only as long as he dances.</summary>
    internal void MayBeSpokenTo(Remarks remarks, bool onlyWhileDancing = false)
    {
        spoken ??= body!.Add(new Stranger { Meets = Listen });
        if (onlyWhileDancing) whileDancing = remarks;
        else always = remarks;
        spoken.Remarks = Remarks;
    }

    Remarks? Remarks => IsDancing ? whileDancing : always;

    void Listen(Vector3 from) => (listens, speaker) = (StaysToTalk, from);

    internal void DanceOn(string other)
    {
        Dance(false);
        dance = other;
        Dance(true);
    }

    /// <summary>He dances on somewhere else, and later goes home from there by the short way.</summary>
    internal void MakeWay(List<Vector3> fromHome, List<Vector3> path)
    {
        errand.Clear();
        errand.AddRange(fromHome);
        errandStep = errand.Count - 1;
        errand.AddRange(path);
    }

    /// <summary>Back the same way.</summary>
    internal void Dismiss()
    {
        watched = null;
        Dance(false);
    }

    internal bool IsFleeing => IsHere && shaken > 0 && flees != default;

    /// <summary>Whoever stands behind somebody who jumps back does so, too, or they would stand in each other.</summary>
    internal void StepBackFrom(Passerby other)
    {
        if (other == this || !IsHere || isSeated || lies > 0) return;
        Vector3 off = (Place - other.Place) with { Y = 0 };
        if (off.LengthSquared() > ElbowRoom * ElbowRoom || Vector3.Dot(off, other.flees) < 0) return;
        (pushed, flees, shaken) = (other.flees, other.flees, LooksAfter);
    }

    internal void Come(TrafficRoad? road)
    {
        if (body == null)
        {
            body = person.Spawn(Object);
            moves = body.Get<Animator>()!;
            skin = body.Add(new CapsuleCollider { Radius = 0.24f, Height = 1.75f, Center = new Vector3(0, 0.88f, 0) });
            body.Add(new Body { Motion = Motion.Kinematic });
            this.road = road;
            road?.Users.Add(onRoad);
            SitDown();
        }
        body.Active = true;
        if (does != "") moves.Set(does, isSeated);
    }

    internal void Leave()
    {
        body!.Active = false;
        onRoad.IsAway = true;
    }

    /// <param name="cars">All that drive or stand here.</param>
    /// <param name="people">All who are out here.</param>
    /// <param name="player">While he is on foot.</param>
    internal void Live(float seconds, List<Quorv_CarController> cars, List<Passerby> people, Transform? player)
    {
        Transform at = body!.Transform;
        if (lies > 0)
        {
            LieThere(seconds);
            return;
        }
        listens -= seconds;
        Vector3 goal = isSeated || listens > 0 ? at.Position : Goal(at.Position, seconds, cars), look = (listens > 0 ? speaker : goal) - at.Position;
        if (errand.Count > 0 && watched.IsAlive() && look.XZDistance2() < Arrives * Arrives) look = watched.Position - at.Position;
        runs = false;
        isAtCar = false;
        if (!isSheltered)
            foreach (Quorv_CarController car in cars) WatchOutFor(car, at, ref goal, ref look);
        if (lies > 0) return;
        if (pushed != default) (goal, look, runs, pushed) = (at.Position + 2 * pushed, -pushed, true, default);
        if (!runs && !isSeated)
        {
            goal = PastCars.Towards(goal, body, cars);
            // Whoever is called somewhere goes among people there.
            if (errand.Count == 0 && goal != at.Position)
                foreach (Passerby other in people)
                    if (other != this && other.IsHere && (other.Place - at.Position).XZDistance2() < SeesOthers * SeesOthers)
                        goal = PastPeople.Towards(goal, body, other.Place);
            if (player != null) goal = PastPeople.PastPlayer(goal, body, player.Position, player.Forward);
        }
        // He is no wall, and does not push cars about.
        if (skin.Enabled == isAtCar) skin.Enabled = !isAtCar;
        shaken -= seconds;
        Step(at, goal, look, seconds);
        if (road == null || isSeated) return;
        road.Follow(onRoad, at.Position, default);
        onRoad.IsAway |= MathF.Abs(onRoad.Aside) > road.Line.RightRoom(onRoad.Along);
    }

    internal void HitBySnowball(Vector3 from)
    {
        if (lies > 0) return;
        StandUp();
        bool isAgain = Stage.Clock.Seconds - lastSnowball < Grudge;
        lastSnowball = Stage.Clock.Seconds;
        if (isAgain)
        {
            Fall(body!.Transform, (Place - from) with { Y = 0 });
            return;
        }
        shaken = WipesFace;
        moves.Set("Running", false);
        Dance(false);
        moves.Play("SnowBallHit");
    }

    void SitDown()
    {
        isSeated = does != "";
        if (isSeated) moves.Set(does, true);
    }

    void StandUp()
    {
        if (isSeated) moves.Set(does, isSeated = false);
    }

    void Dance(bool on)
    {
        if (on == IsDancing) return;
        IsDancing = on;
        spoken?.Remarks = Remarks;
        moves.Set(dance, on);
    }

    Vector3 GoalOfErrand(Vector3 here)
    {
        bool isThere = (errand[errandStep] - here).XZDistance2() < Arrives * Arrives;
        if (isThere && watched != null && errandStep < errand.Count - 1) errandStep++;
        else if (isThere && watched == null && --errandStep < 0)
        {
            errand.Clear();
            return here;
        }
        return errand[errandStep];
    }

    Vector3 Goal(Vector3 here, float seconds, List<Quorv_CarController> cars)
    {
        if (errand.Count > 0 && shaken <= 0) return GoalOfErrand(here);
        if (way.Count == 0 || shaken > 0) return shaken > 0 ? here : Transform.Position;
        Vector3 goal = next == 0 ? Transform.Position : way[next - 1];
        if ((goal - here).XZDistance2() < Arrives * Arrives || PastCars.IsTaken(goal, cars))
        {
            if (next == 0 || next == way.Count)
            {
                waits += seconds;
                // Nobody paces up and down behind somebody who talks to the player.
                if (waits < pause || WorldState.IsDialogue) return here;
                (waits, step) = (0, next == 0 ? 1 : -1);
            }
            next += step;
            return here;
        }
        return MayCross(here, goal) ? goal : here;
    }

    /// <summary>Left, right, and left again.</summary>
    bool MayCross(Vector3 here, Vector3 goal)
    {
        if (road == null || !onRoad.IsAway) return true; // whoever is on it already goes on
        float along = road.Line.Follow(here, onRoad.Along), aside = road.Line.Aside(here, along);
        if (MathF.Abs(aside) > RoadSide || aside * road.Line.Aside(goal, along) > 0) return true;
        foreach (RoadUser other in road.Users)
        {
            if (other.IsAway || other.IsOnFoot) continue;
            float to = road.Line.Ahead(other.Along, along) * MathF.Sign(other.Speed);
            if (MathF.Abs(road.Line.Ahead(other.Along, along)) < CarInWay) return false;
            if (MathF.Abs(other.Speed) > 0.5f && to > -3 && to < MathF.Abs(other.Speed) * CrossesIn + 4) return false;
        }
        return true;
    }

    void WatchOutFor(Quorv_CarController car, Transform at, ref Vector3 goal, ref Vector3 look)
    {
        Vector3 speed = car.RB.Velocity with { Y = 0 }, off = (at.Position - car.Transform.Position) with { Y = 0 };
        float fast = speed.Length();
        if (off.LengthSquared() > 900) return;
        Vector3 place = car.Transform.PointToLocal(at.Position);
        isAtCar |= MathF.Abs(place.X) < Beside && MathF.Abs(place.Z) < BesideEnds;
        if (fast < 1) return;
        if (fast > Knocks && MathF.Abs(place.X) < HalfACarAcross && MathF.Abs(place.Z) < HalfACar && MathF.Abs(place.Y) < 1.5f)
        {
            Fall(at, off);
            return;
        }
        Vector3 heads = speed / fast;
        float until = Vector3.Dot(off, heads);
        if (until < 0 || until - HalfACar > fast * SeesAhead) return;
        Vector3 aside = off - heads * until;
        float room = aside.Length();
        if (room > (isSeated ? TooCloseToSeat : TooClose)) return;
        StandUp();
        flees = room > 0.05f ? aside / room : new Vector3(heads.Z, 0, -heads.X);
        goal = at.Position + 2 * flees;
        (look, runs, shaken) = (-off, true, LooksAfter);
    }

    void Step(Transform at, Vector3 goal, Vector3 look, float seconds)
    {
        Vector3 way = (goal - at.Position) with { Y = 0 };
        float far = way.Length();
        bool walks = far > Arrives;
        moves.Set("Running", walks);
        Dance(!walks && watched != null && shaken <= 0 && lies <= 0);
        if (look.XZDistance2() > 0.01f && !isSeated)
            at.Rotation = Quaternion.Slerp(at.Rotation, ((walks && !runs ? way : look) with { Y = 0 }).LookRotation(), 1 - MathF.Exp(-Turns * seconds));
        if (!walks)
        {
            // Whoever had to jump up sits down again where he sat.
            if (does == "" || isSeated || shaken > 0 || errand.Count > 0) return;
            at.SetLocalPose(default, Quaternion.Identity);
            SitDown();
            return;
        }
        Vector3 then = at.Position + way * MathF.Min((runs ? Runs : Walks) * seconds / far, 1);
        if (Stage.Physics.Ray(then + KneeHigh * Vector3.UnitY, -Vector3.UnitY, KneeHigh + DeepestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: body), out Hit floor)) then.Y = floor.Point.Y;
        at.Position = then;
    }

    void Fall(Transform at, Vector3 away)
    {
        bool isFromBehind = Vector3.Dot(away, at.Forward) > 0;
        (lies, fell) = (Lies + Rises, isFromBehind ? "Front" : "Back");
        skin.Enabled = false;
        at.Rotation = (isFromBehind ? away : -away).LookRotation();
        moves.Play($"Fall {fell}");
    }

    void LieThere(float seconds)
    {
        bool lay = lies > Rises;
        lies -= seconds;
        if (lay && lies <= Rises) moves.Play($"Stand Up {fell}");
        if (lies > 0) return;
        skin.Enabled = true;
        (shaken, isSeated) = (LooksAfter, false);
        moves.CrossFade("Idle", 0.3f);
    }
}
