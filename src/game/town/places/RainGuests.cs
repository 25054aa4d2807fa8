namespace Kestrum;

/// <summary>
/// The town comes to see the rain: out of the mist to the water, everybody with an umbrella that nobody opens. They say a word
/// each, one after another, and the last one opens the port. Whoever has no time for that can walk about among them.
/// </summary>
public sealed class RainGuests : Component, IEveryFrame
{
    const float ComesFrom = 27, Strolls = 1.5f, FirstWord = 30, BetweenWords = 6.2f, Hears = 45, ThenThePort = 5.5f;
    const float OutOfSight = 60, Above = 12, LatestPort = 200, BetweenDancers = 2.5f, UntilNextJoins = 19, UntilClear = 9, ThenHome = 20;

    /// <summary>A place for each, called by his name, in the order in which they speak.</summary>
    public SceneObject places = null!;

    /// <summary>Where they can walk; it is asked anew each time, since cars stand about.</summary>
    public WalkMap shore = null!;
    public List<Template> umbrellas = [];

    /// <summary>They light the place for as long as somebody is there.</summary>
    public SceneObject lanterns = null!;

    /// <summary>From here it comes down.</summary>
    public Transform sky = null!;
    public TownFilm arrival = null!, opening = null!;

    /// <summary>When it is over: the picture that one shows to others.</summary>
    public TownFilm goodbye = null!;

    /// <summary>Who cannot stand still then, by their names. All others clap first.</summary>
    public List<string> dancers = [];

    readonly List<Guest> guests = [];
    float passed;

    [NotAuthored] public bool AreHere => guests.Count > 0;

    [Handed] readonly IWithPeople world = null!;

    public void Come()
    {
        if (AreHere) return;
        passed = 0;
        lanterns.Active = true;
        shore.Build();
        foreach (SceneObject place in places.Children)
            if (world.npcs.Find(one => one.IsAlive() && one.entityUID == place.Name) is { npcState.Flags: { IsInCar: false, IsWorking: false, FellOnGround: false } } person)
                guests.Add(new Guest(person, place.Transform, FindWayIn(place.Transform), shore, umbrellas[guests.Count % umbrellas.Count], sky));
        // Whoever has just pulled the lever looks at a wall.
        if (IsNear(Hears) && arrival.CanBeSeen) arrival.Begin();
        StartRoutine(Speak());
    }

    /// <summary>The sky has cleared. They stay for as long as the player can see them.</summary>
    public void MayLeave() => StartRoutine(Leave());

    public void EveryFrame(float seconds)
    {
        if (!AreHere) return;
        passed += seconds;
        foreach (Guest guest in guests) guest.Walk();
    }

    protected override void OnCreated() => lanterns.Active = false;

    IEnumerator<Wait> Speak()
    {
        for (int i = 0; i < guests.Count; i++)
        {
            while (passed < FirstWord + i * BetweenWords || WorldState.IsDialogue) yield return Wait.Frame;
            guests[i].Person.Remark(EOccasion.Rain, Hears);
        }
        yield return Wait.Seconds(ThenThePort);
        while (WorldState.IsDialogue || IsNear(Hears) && !goodbye.CanBeSeen && passed < LatestPort) yield return Wait.Frame;
        if (!AreHere) yield break;
        if (IsNear(Hears)) opening.Begin();
        foreach (Guest guest in guests.ToArray())
        {
            guest.Celebrate(dancers.Contains(guest.Person.entityUID));
            yield return Wait.Seconds(BetweenDancers / guests.Count);
        }
        // One after another gives in to the music, and at the end nobody stands still.
        foreach (Guest guest in guests.ToArray())
        {
            if (dancers.Contains(guest.Person.entityUID)) continue;
            yield return Wait.Seconds(UntilNextJoins);
            while (WorldState.IsDialogue) yield return Wait.Frame;
            if (!AreHere) yield break;
            guest.Celebrate(dances: true);
        }
    }

    /// <summary>They all look once more, and stay for as long as the player can see them.</summary>
    IEnumerator<Wait> Leave()
    {
        yield return Wait.Seconds(UntilClear);
        while (WorldState.IsDialogue) yield return Wait.Frame;
        if (IsNear(Hears) && goodbye.CanBeSeen) goodbye.Begin();
        yield return Wait.Seconds(ThenHome);
        while (IsNear(OutOfSight) || WorldState.IsDialogue) yield return Wait.Seconds(1);
        foreach (Guest guest in guests) guest.GoHome();
        guests.Clear();
        lanterns.Active = false;
    }

    bool IsNear(float metres) => world.player is { } player && Vector3.Distance(player.Transform.Position, places.Transform.Position) < metres;

    /// <summary>From the side on which he will stand, as far as there is a way.</summary>
    Vector3 FindWayIn(Transform place)
    {
        Vector3 way = Vector3.Normalize((place.Position - places.Transform.Position) with { Y = 0 });
        for (float away = ComesFrom; away > 0; away -= 3)
            if (shore.FindNearest(place.Position + way * away, Above, out Vector3 found))
                return found;
        return place.Position;
    }

    sealed class Guest
    {
        readonly (Vector3 Place, Quaternion Turn) home;
        readonly Transform place;
        readonly MovementAgent legs;
        readonly WalkMap? usualMap;
        readonly SceneObject? umbrella;
        readonly Transform? watched;
        bool isThere;

        public readonly NpcController Person;

        public Guest(NpcController person, Transform place, Vector3 from, WalkMap shore, Template umbrella, Transform sky)
        {
            (Person, this.place, home) = (person, place, (person.Transform.Position, person.Transform.Rotation));
            legs = person.Object.GetOrAdd<MovementAgent>();
            (usualMap, legs.Map, legs.IsLaden, legs.moveSpeed) = (legs.Map, shore, true, Strolls);
            person.Object.Get<AssistantAI>()?.LeaveTea();
            person.AnimateLooped("");
            person.Transform.SetPose(from, ((place.Position - from) with { Y = 0 }).LookRotation());
            if (person.Object.FindBelow("hand r") is { } hand) this.umbrella = umbrella.Spawn(hand);
            if (person.Object.Get<Face>() is { } face) (watched, face.watches) = (face.watches, sky);
        }

        public void Walk()
        {
            if (isThere || Person.state.flags.isTalking || !Person.IsAlive()) return;
            isThere = !legs.TryMoveToMatchPoint(place);
            if (isThere) Person.ExitPrevAnimation();
        }

        /// <summary>Until he goes home. Whoever is spoken to stops for that.</summary>
        public void Celebrate(bool dances)
        {
            if (Person.IsAlive()) Person.AnimateLooped(dances ? "dance" : "Clap");
        }

        public void GoHome()
        {
            if (umbrella.IsAlive()) umbrella.Destroy();
            if (!Person.IsAlive()) return;
            legs.StopMoving();
            Person.ExitPrevAnimation();
            (legs.Map, legs.IsLaden) = (usualMap, false);
            Person.Transform.SetPose(home.Place, home.Turn);
            Person.SettleHere();
            if (Person.Object.Get<Face>() is { } face) face.watches = watched;
            Person.Object.Get<AssistantAI>()?.StaysHere = false;
        }
    }
}
