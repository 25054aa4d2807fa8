namespace Kestrum;

/// <summary>Leads to the next thing that the job wants, and marks who has one to give or waits for one to be done.</summary>
public sealed class QuestPinsUI : CanvasComponent, ILateFrame
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>Farther away only the next one is shown, or the sky would be full of them.</summary>
    const float Earshot = 120;
    const float OverHeads = 1.95f, OverThings = 0.3f;

    /// <summary>In meters, and the cosine of what is still ahead of a car.</summary>
    const float AlongRoad = 60, AcrossRoad = 40, Ahead = 0.6f, Behind = -0.5f, InSight = 50, OfEyes = 1.3f;

    static readonly HitFilter walls = new(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false);

    [Authored] QuestPin next = null!;
    [Authored] List<QuestPin> people = [];
    [Authored] Sprite offers = null!, waits = null!, left = null!, right = null!, ahead = null!, round = null!;

    /// <summary>The next one goes first, and those of people keep clear of it too.</summary>
    readonly List<ClearOfMarkers> panels = [], besideNext = [];
    readonly WayThere way = new();
    (Vector3 Place, ETurn Turn)? turn;
    MapWarpPointsUI? map;
    Transform? named;
    Entity? thing;

    /// <summary>Whoever drives its course follows only its arrow.</summary>
    Regatta? Regatta => field ??= Stage.Scenes.FindFirst<Regatta>();

    QuestsUI Panel => field ??= Object.Get<QuestsUI>()!;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void LateFrame(float seconds)
    {
        if (world.questSystem is not { } quests || Stage.Drawing.Camera is not { } camera) return;
        int used = 0;
        bool isInSeat = SeatDisplay.IsFromSeat(world);
        Transform? wish = map?.Wish, target = wish ?? quests.pathTargetPoint1;
        if (target != named) Meet(target);
        bool leads = target != null && target.Object.IsAlive() && (wish != null || !quests.IsPlayerBuilding && !IsCarFirst(quests)) && Regatta is not { IsPlaying: true };
        if (world.assemblingScene is { } workshop) workshop.isLedElsewhere = leads;
        // Nobody is sent away from what there is to see.
        leads = leads && (!WorldState.HasSomethingToSee || Vector3.Distance(target!.Position, camera.Transform.Position) < Earshot);
        // Who looks at it reads its name there.
        if (WorldState.IsDialogue || !leads || thing != null && thing == world.player?.state.entLookAt) next.Hide();
        else
        {
            if (TurnBefore(target!) is var (corner, sign, away)) next.Show(camera, panels, corner, sign, "", waitsAtBorder: true, isInSeat, away);
            else next.Show(camera, panels, Above(target!), wish != null ? map!.Wished!.icon : Panel.SignOf(quests), wish != null ? map!.Wished!.name : thing?.nameId ?? "", waitsAtBorder: true, isInSeat, thing: thing);
        }
        if (!WorldState.IsDialogue)
            foreach ((QuestNode quest, Transform person) in quests.Callers)
                if (person != target && person.Object.IsAlive() && used < people.Count && Vector3.Distance(person.Position, camera.Transform.Position) < Earshot)
                    people[used++].Show(camera, besideNext, Above(person), quests.IsQuestSubmittable(quest.questId) ? waits : offers, "", waitsAtBorder: false, isInSeat, thing: person.Object.Get<Entity>());
        for (int i = 1; i < used; i++)
            for (int other = 0; other < i; other++)
                if (people[i].Covers(people[other]))
                    (people[i].Away > people[other].Away ? people[i] : people[other]).Hide();
        while (used < people.Count) people[used++].Hide();
    }

    /// <summary>Whoever drives is led from turn to turn: behind a wall nobody sees how to get there. Null when the goal itself is next.</summary>
    (Vector3 At, Sprite Sign, float Away)? TurnBefore(Transform target)
    {
        if (world.player is not { state.flags.IsInCar: true, car: { } car }) return null;
        if (way.Look(car.Transform.Position, target.Position, car.Transform.Forward)) turn = way.NextTurn();
        if (turn is not var (place, how) || IsBeforeHim(car, target.Position)) return null;
        // Beside the road he may have passed where he would have come onto it, and drives the right way all the same.
        if (Before(place) < Ahead && way.Ahead(car.Transform.Position, AlongRoad) is { } further && Before(further) > Ahead) return (further + Vector3.UnitY * OverHeads, ahead, way.UntilTurn(car.Transform.Position, isBeyond: true));
        // On the crossing itself its middle may lie behind him already: he still turns off there, and not round.
        if (Before(place) < 0 && way.Ahead(car.Transform.Position, AcrossRoad) is { } off && Before(off) > Behind)
            return (off + Vector3.UnitY * OverHeads, Before(off) > Ahead ? ahead : Vector3.Dot(car.Transform.Right, off - car.Transform.Position) < 0 ? left : right, (place - car.Transform.Position).XZDistance());
        return (place + Vector3.UnitY * OverHeads, Before(place) < 0 ? round : how switch { ETurn.Left => left, ETurn.Right => right, _ => ahead }, way.UntilTurn(car.Transform.Position));

        float Before(Vector3 place) => Vector3.Dot(car.Transform.Forward, Vector3.Normalize(place - car.Transform.Position));
    }

    /// <summary>Nobody is told to turn round before somebody whom he sees standing there, wherever the road leads.</summary>
    bool IsBeforeHim(CarView car, Vector3 place)
    {
        Vector3 eyes = car.Transform.Position + OfEyes * Vector3.UnitY, way = place + OfEyes * Vector3.UnitY - eyes;
        float away = way.Length();
        return away is > 0 and < InSight && Vector3.Dot(car.Transform.Forward, way / away) > Ahead && !Stage.Physics.Ray(eyes, way / away, away - 1, walls with { Except = car.Object }, out _);
    }

    /// <summary>In the workshop, with a part of her in his hands, while she wants oil, or when nobody waits for him. Whoever brings something in there is not told to put it down.</summary>
    bool IsCarFirst(QuestSystem quests) =>
        world is { assemblingScene: { nextMarker.active: true, help: not { IsOutOfMind: true } }, player: { } player } && (quests.trackedQuest == null || world.assemblingScene.help?.IsAtTank == true || player.state.HeldPart != null || player.IsInWorkshop && !quests.IsBringing);

    Vector3 Above(Transform place) => place.Position + Vector3.UnitY * (place == named && thing is not (null or NpcController) ? OverThings : OverHeads);

    void Meet(Transform? target) => (named, thing) = (target, target?.Object.Get<Entity>());

    protected override void OnStarted()
    {
        Stage.Content.Asset<RoadMap>(RoadMap.File).GetReady();
        people[^1].FindPanels(besideNext);
        map = Stage.Scenes.FindFirst<MapWarpPointsUI>(includeInactive: true);
        next.FindPanels(panels);
    }
}
