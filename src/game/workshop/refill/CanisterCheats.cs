/*
 * Sets every living canister that has data to full or to empty, and fails with a message when
 * there is none.
 */
namespace Kestrum;

[Cheats("Workshop", "canister")]
sealed class CanisterCheats(GameWorld world)
{
    public void FullCanisters() => ForAll(static canister => canister.SetDataFull());
    public void EmptyCanisters() => ForAll(static canister => canister.SetDataEmpty());

    void ForAll(Action<LiquidCanister> fill)
    {
        // Null entries and those without data drop out before IsAlive is asked.
        List<LiquidCanister> canisters = world.canisters.FindAll(static canister => canister is { Data: not null } && canister.IsAlive());
        if (canisters.Count == 0) throw new DemoFailure("there are no canisters here");
        canisters.ForEach(fill);
    }
}
