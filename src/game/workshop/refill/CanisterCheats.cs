namespace Kestrum;

[Cheats("Workshop", "canister")]
static class CanisterCheats
{
    public static void FullCanisters() => ForAll(static canister => canister.SetDataFull());
    public static void EmptyCanisters() => ForAll(static canister => canister.SetDataEmpty());

    static void ForAll(Action<LiquidCanister> fill)
    {
        List<LiquidCanister> canisters = GameWorld.Self.canisters.FindAll(static canister => canister is { Data: not null } && canister.IsAlive());
        if (canisters.Count == 0) throw new DemoFailure("there are no canisters here");
        canisters.ForEach(fill);
    }
}
