namespace Kestrum;

/// <summary>Signal lamps for the captain, who walks on to the lighthouse with the first of them and waits there for the others.</summary>
public sealed class Quest9Logic : DeliveryLogic
{
    const float OutOfSight = 60, Followed = 40, ADotAfar = 200, Hails = 30; // metres
    const int Drives = 1, Delivers = 2; // steps
    const string Welcome = "quest_lamps_lighthouse_1", CameWithout = "quest_lamps_lighthouse_3";

    /// <summary>Where he walks to while one looks after him, and where one meets him again.</summary>
    public Transform wayOut = null!, npcPoint2 = null!;

    (Vector3, Quaternion)? usualPlace;
    bool isOnHisWay;

    protected override void OnStep()
    {
        if (Cluster == 0 || usualPlace != null || npc is not { } captain) return;
        usualPlace = (captain.Transform.Position, captain.Transform.Rotation);
        if (world.player != null && Vector3.Distance(world.player.Transform.Position, captain.Transform.Position) < Followed) StartRoutine(WalkOn(captain));
        else PutAt(captain, npcPoint2.Position, npcPoint2.Rotation);
    }

    protected override void Watch()
    {
        base.Watch();
        if (usualPlace == null || isOnHisWay || npc is not { } captain || world.player is not { } player || Vector3.Distance(player.Transform.Position, captain.Transform.Position) > Hails) return;
        if (Cluster == Delivers) Hail(captain, Welcome);
        else if (Cluster == Drives && Save!.inTrunk == 0 && player.state.entHeldMain is not GenericHeldProp) Hail(captain, CameWithout);
    }

    /// <summary>Whoever comes up there is spoken to, before he has found out what to do.</summary>
    void Hail(NpcController captain, string line)
    {
        if (Save!.dealtWith.Contains(line)) return;
        Save.dealtWith.Add(line);
        LocalizationsDB.LoadGroup(captain.nameId, RLM.LanguageIndex, force: false);
        captain.Remark(line, Hails);
    }

    /// <summary>Nobody wants the lamps any longer: he goes back to his pier.</summary>
    public override void UnloadAsAbandoned()
    {
        if (usualPlace is var (place, turn) && npc is { } captain) PutAt(captain, place, turn);
        base.UnloadAsAbandoned();
    }

    /// <summary>The lamps burn. He is the port, so he goes back to it as soon as nobody looks.</summary>
    protected override void Finish()
    {
        if (usualPlace is var (place, turn) && npc is { } captain) captain.StartRoutine(GoBack(captain, place, turn));
        base.Finish();
    }

    protected override void OnDisabled()
    {
        if (isOnHisWay && npc is { } captain) PutAt(captain, npcPoint2.Position, npcPoint2.Rotation);
    }

    IEnumerator<Wait> WalkOn(NpcController captain)
    {
        isOnHisWay = true;
        while (captain.state.flags.isTalking || WorldState.IsDialogue) yield return Wait.Frame;
        MovementAgent legs = captain.Object.GetOrAdd<MovementAgent>();
        // Whoever goes after him finds him there; nobody looks on while he is gone.
        while (captain.IsAlive() && IsNoticed(captain))
        {
            legs.TryMoveToMatchPoint(wayOut);
            yield return Wait.Frame;
        }
        if (!captain.IsAlive()) yield break;
        legs.StopMoving();
        PutAt(captain, npcPoint2.Position, npcPoint2.Rotation);
    }

    bool IsNoticed(NpcController captain) =>
        world.player is { } player && Vector3.Distance(player.Transform.Position, captain.Transform.Position) is var away && (away < Followed || away < ADotAfar && StreetParty.IsSeen(captain.Transform.Position));

    IEnumerator<Wait> GoBack(NpcController captain, Vector3 place, Quaternion turn)
    {
        while (world.player is { } player && Vector3.Distance(player.Transform.Position, captain.Transform.Position) < OutOfSight) yield return Wait.Seconds(1);
        captain.Transform.SetPose(place, turn);
        captain.SettleHere();
    }

    void PutAt(NpcController captain, Vector3 place, Quaternion turn)
    {
        isOnHisWay = false;
        captain.Transform.SetPose(place, turn);
        captain.SettleHere();
    }
}
