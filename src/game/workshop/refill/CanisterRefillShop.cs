namespace Kestrum;

/// <summary>The counter where canisters are filled: put one into the slot of its liquid and wait.</summary>
public sealed class CanisterRefillShop : Component
{
    const float BeforeTalk = 0.25f, BeforeFilling = 0.5f;

    /// <summary>A share of a canister each second.</summary>
    public float fillSpeed = 0.2f;
    public Dictionary<ECarLiquidType, GenericItemSlot> slotsForCanisters = [];

    /// <summary>Chosen in a talk: takes the canister from wherever it is.</summary>
    public void AutoStart(GameWorld world, ECarLiquidType type)
    {
        if (world.canisters.Find(one => one.IsAlive() && one.liquidType == type) is not { } canister)
        {
            Clog.LogError("Canister not found");
            return;
        }
        if (canister.prop.isHeld) world.player?.ForceDropEverythingInHands(null);
        if (FindSlotForCanister(type) is { } slot) TryPlaceAt(slot, canister);
    }

    public GenericItemSlot? FindSlotForCanister(ECarLiquidType type)
    {
        if (slotsForCanisters.TryGetValue(type, out GenericItemSlot? slot)) return slot;
        Clog.LogError($"Canister slot for type '{type}' couldn't be found!");
        return null;
    }

    public bool TryPlaceAt(GenericItemSlot slot, LiquidCanister canister)
    {
        if (slot.isOccupied) return false;
        canister.ToggleLiquidMode(true);
        slot.SetInteractable(false);
        slot.PlaceItem(canister, canister.prop);
        StartRoutine(RefillCanister(slot, canister));
        return true;
    }

    IEnumerator<Wait> RefillCanister(GenericItemSlot slot, LiquidCanister canister)
    {
        yield return Wait.RealSeconds(BeforeTalk + BeforeFilling);
        while (canister.LeftAmount01() < 1)
        {
            canister.SetAmount01(Math.Min(canister.LeftAmount01() + Stage.Clock.RealFrameSeconds * fillSpeed, 1));
            yield return Wait.Frame;
        }
        canister.SetDataFull();
        canister.ToggleLiquidMode(false);
        canister.prop.TurnOnColliders();
        slot.SetInteractable(true);
    }
}
