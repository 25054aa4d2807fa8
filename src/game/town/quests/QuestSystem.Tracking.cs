namespace Kestrum;

public sealed partial class QuestSystem
{
    /// <summary>Things are carried about all the time.</summary>
    const float SecondsBetweenLooks = 0.25f;

    internal const float Parks = 3; // km/h
    const float BesideCar = 40; // metres

    static readonly List<string> nothing = [];

    readonly QuestTargets targets;
    readonly List<(QuestNode, Transform)> callers = new(12);
    float untilLook;

    /// <summary>The one that the screen and the map lead through.</summary>
    public QuestNode? trackedQuest { get; private set; }

    public QuestSave? trackedQuestSave => GetQuestSave(trackedQuest?.questId);

    /// <summary>Only what he is at can be followed. What he chose last goes before any place that he wanted to see.</summary>
    public void TrackQuest(QuestNode quest)
    {
        if (!IsQuestStarted(quest.questId)) return;
        Stage.Current.Scenes.FindFirst<MapWarpPointsUI>(includeInactive: true)?.ForgetWish();
        trackedQuest = quest;
        saves.trackedQuestId = quest.questId;
        untilLook = 0;
        Version++;
    }

    /// <summary>Where the current step leads, or who has a job while there is none, or home to an unfinished car; null when there is nothing to go to.</summary>
    public Transform? pathTargetPoint1 { get; private set; }

    Transform? IErrands.Next => pathTargetPoint1 is { } goal && goal.Object.IsAlive() && goal.Object.Get<Entity>() is not (null or HeroEntity) ? goal : null;
    NpcController? IErrands.NextPerson => pathTargetPoint1 is { } goal && goal.Object.IsAlive() ? goal.Object.Get<NpcController>() : null;

    /// <summary>Everywhere that the current step may lead to.</summary>
    public IReadOnlyList<Transform> Leads => targets.All;

    /// <summary>Somebody has told where a thing may lie; null once that is known.</summary>
    public void NameHideouts(string thing, Hideouts? places) => targets.Hide(thing, places);

    /// <summary>What is to be done there.</summary>
    public QuestObjective? trackedObjective { get; private set; }

    /// <summary>He has in his hands what this step is about, and looks for where it goes.</summary>
    public bool IsBringing => trackedObjective is { } step && world.player?.state.entHeldMain is { } held && held.IsAlive()
        && (held.entityUID == step.targetId || held.nameId == step.targetId || held.nameId == step.target2Id);

    /// <summary>There is somebody to talk to.</summary>
    public bool iconAboveHead => pathTargetPoint1 != null && trackedObjective is not { objective: not (EObjective.TalkToNpc or EObjective.SubmitToNpc) };

    /// <summary>Who waits for the player, with a job to give or one to take back.</summary>
    public IReadOnlyList<(QuestNode Quest, Transform Person)> Callers => callers;

    /// <summary>The job that he is led to while he has none: the nearest, until it is taken or put off.</summary>
    public QuestNode? NearestOffer { get; private set; }

    /// <summary>He has been asked already, and has not taken it.</summary>
    public bool HasHeardOf(QuestNode quest) => saves.putOff.Contains(quest.questId);

    /// <summary>Whatever this person wants of him, he knows it now.</summary>
    public void NoteHeard(string person)
    {
        foreach (QuestNode quest in quests.Values)
        {
            if (quest.Giver != person || !IsQuestAvailable(quest.questId)) continue;
            saves.putOff.Remove(quest.questId);
            saves.putOff.Add(quest.questId);
        }
        Version++;
    }

    /// <summary>The job that the player is only not yet known enough for, and the level that it takes.</summary>
    public (QuestNode Quest, int Level)? NextByLevel { get; private set; }

    /// <summary>At home, with a car that is not done yet.</summary>
    public bool IsPlayerBuilding => world.mainCarView is { State.isInsideGarage: true, Assembler.IsCarAssembled: false };

    /// <summary>One that gets new parts is finished more than once.</summary>
    bool HasFinishedCar => world.GetPlayerCar()?.Assembler?.IsCarAssembled == true;

    /// <summary>Out in a car that is not done yet, while nobody wants anything: then what is missing is what waits for him.</summary>
    public bool IsCarWaitedFor { get; private set; }

    /// <summary>The places that are empty on it then.</summary>
    public IReadOnlyList<string> MissingOnCar { get; private set; } = nothing;

    /// <summary>He stands beside a car that does not drive yet, so his job has to wait for it.</summary>
    public bool IsWithoutCar { get; private set; }

    /// <summary>He went off on foot, and this step takes his car, or what lies in it.</summary>
    public bool IsCarLeftBehind { get; private set; }

    /// <summary>The text that says how it goes on for a driver who has got there; null while the step itself says it.</summary>
    public string? HowHere { get; private set; }

    /// <summary>At the wheel: without it he does not get much farther, whatever else he has promised.</summary>
    public ECarLiquidType CarNeeds { get; private set; }

    /// <summary>He has come home for it, and stands beside the place where that is done.</summary>
    public bool IsToPark { get; private set; }

    /// <summary>What lies near him for another job than the one he is at.</summary>
    public Entity? FindBeside(float within)
    {
        if (trackedQuest == null) return null;
        foreach (QuestNode quest in activeQuests)
        {
            if (quest == trackedQuest) continue;
            QuestSave save = GetQuestSave(quest.questId)!;
            foreach (QuestObjective step in quest.clusters[save.currentClusterId].objectives)
                if (!save.GetObjectiveSave(step.id).completed && targets.Beside(step, within) is { } thing && thing.Transform != pathTargetPoint1)
                    return thing;
        }
        return null;
    }

    public void UpdateQuestTargets(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = SecondsBetweenLooks;
        if (world.Data.gpd.playerLevel != knownLevel || HasFinishedCar != knownFinished) UpdateNpcAndQuests();
        FindCallers();
        bool isWaitedFor = trackedQuest == null && NearestOffer == null && world.mainCarView is { State.isInsideGarage: false, Assembler.IsCarAssembled: false };
        IReadOnlyList<string> missing = isWaitedFor ? MissingParts.Of(world.mainCarView!.Assembler!.Container.PartsDataMap) : nothing;
        ECarLiquidType needs = world is { player.state.flags.IsInCar: true, mainCarView: { } car } ? CarUpkeep.MostNeeded(car) : ECarLiquidType.None;
        bool isWithoutCar = trackedQuest != null && world is { player: { } player, mainCarView: { State.isInsideGarage: true, Assembler.CanDrive: false } unfinished } && (player.Transform.Position - unfinished.Transform.Position).XZDistance2() < PlayerController.InSight * PlayerController.InSight;
        bool isToPark = needs != ECarLiquidType.None && world.mainCarView is { IsBesideLift: true };
        if (isToPark != IsToPark || isWaitedFor != IsCarWaitedFor || missing.Count != MissingOnCar.Count || needs != CarNeeds || isWithoutCar != IsWithoutCar)
        {
            (IsToPark, IsCarWaitedFor, MissingOnCar, CarNeeds, IsWithoutCar) = (isToPark, isWaitedFor, missing, needs, isWithoutCar);
            Version++;
        }
        targets.LookRound(SecondsBetweenLooks, trackedObjective?.targetId);
        (trackedObjective, pathTargetPoint1) = (null, targets.AtPump);
        if (pathTargetPoint1 != null) return;
        Transform? home = world.assemblingScene?.garageDoors?.approachPoint;
        if (CarNeeds != ECarLiquidType.None)
        {
            pathTargetPoint1 = CarNeeds == ECarLiquidType.Fuel ? targets.Pump : world.mainCarView is not { State.isInsideGarage: true } ? home : IsToPark ? world.assemblingScene?.liftView?.Transform : null;
            return;
        }
        if (IsWithoutCar) return;
        if (trackedQuest == null)
        {
            pathTargetPoint1 = NearestOffer != null ? targets.Person(NearestOffer.Giver) : IsCarWaitedFor ? home : null;
            return;
        }
        QuestSave save = trackedQuestSave!;
        foreach (QuestObjective objective in trackedQuest.clusters[save.currentClusterId].objectives)
            if (!save.GetObjectiveSave(objective.id).completed && targets.Find(objective, save) is { } target)
            {
                (trackedObjective, pathTargetPoint1) = (objective, target);
                break;
            }
        bool isLeftBehind = trackedObjective != null && TakesCar(trackedObjective, pathTargetPoint1!, save) && world.player is { state.flags.IsInCar: false } && IsCarFar;
        if (isLeftBehind) pathTargetPoint1 = world.mainCarView!.Transform;
        string? howHere = trackedObjective == null ? null : HowAt(trackedObjective, pathTargetPoint1!);
        if ((isLeftBehind, howHere) == (IsCarLeftBehind, HowHere)) return;
        (IsCarLeftBehind, HowHere) = (isLeftBehind, howHere);
        Version++;
    }

    string? HowAt(QuestObjective step, Transform goal)
    {
        if (world is not { player.state.flags: { IsInCar: true, isAnimating: false }, mainCarView: { } car } || (car.Transform.Position - goal.Position).XZDistance2() > BesideCar * BesideCar) return null;
        if (goal.Object.Get<Quorv_TruckTrailer>() != null) return "tow_back_up";
        return !IsDoneAtWheel(step, goal) && MathF.Abs(car.Quorv.speed) < Parks ? "quest_get_out" : null;
    }

    static bool TakesCar(QuestObjective step, Transform goal, QuestSave save) =>
        IsDoneAtWheel(step, goal) && (step.objective != EObjective.DriveToPlace || save.inTrunk > 0);

    /// <summary>A place that he only has to drive to counts as soon as he is there.</summary>
    static bool IsDoneAtWheel(QuestObjective step, Transform goal) =>
        step.objective is EObjective.StartTowing or EObjective.TowToPlace or EObjective.EnterRace || step.objective == EObjective.DriveToPlace && goal.Object.Get<PlaceMarker>() != null;

    void FindCallers()
    {
        callers.Clear();
        QuestNode? nearest = null;
        (int PutOff, bool IsAnother, int Times, float Distance) least = (int.MaxValue, true, 0, 0);
        foreach (QuestNode quest in quests.Values)
        {
            if (GetQuestSave(quest.questId) is not { status: EQuestStatus.PossibleToStart or EQuestStatus.ReadyToSubmit } save || targets.Person(quest.Giver) is not { } person) continue;
            callers.Add((quest, person));
            // When jobs come round, those next door would always be first.
            (int, bool, int, float) here = (saves.putOff.IndexOf(quest.questId), quest.questId != saves.offeredQuestId, save.timesCompleted, targets.DistanceTo(person));
            if (save.IsRunning || here.CompareTo(least) >= 0) continue;
            (nearest, least) = (quest, here);
        }
        if (nearest == NearestOffer) return;
        NearestOffer = nearest;
        // Who is not at this place may still wait at home.
        if (nearest != null && (saves.offeredQuestId is not { } last || !IsQuestAvailable(last) || saves.putOff.Contains(last))) saves.offeredQuestId = nearest.questId;
        Version++;
    }

    void FollowSomething()
    {
        if (GetQuestConfig(saves.trackedQuestId) is { } quest && IsQuestStarted(quest.questId)) trackedQuest = quest;
        else
        {
            trackedQuest = activeQuests.FirstOrDefault();
            saves.trackedQuestId = trackedQuest?.questId;
        }
    }
}
