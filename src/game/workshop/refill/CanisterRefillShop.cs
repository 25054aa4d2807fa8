namespace Kestrum;

/// <summary>
/// The counter where canisters and the nitro bottle are filled: put one into the slot of its liquid and wait. Whoever comes
/// without his canister gets it all the same. A sponsor pays for it; nobody is sent away when none has time.
/// </summary>
public sealed class CanisterRefillShop : Component
{
    const float BeforeTalk = 0.25f, BeforeFilling = 0.5f, SecondsToNotice = 1.5f, Counter = 5;

    [Handed] readonly IWithCar world = null!;

    /// <summary>A share of a canister each second.</summary>
    public float fillSpeed = 0.2f;
    public Dictionary<ECarLiquidType, GenericItemSlot> slotsForCanisters = [];

    /// <summary>For whoever points at a liquid with empty hands.</summary>
    public Offer fill = new();

    /// <summary>Talks while it fills, and dances when it is full.</summary>
    public NpcController? storeNpc;
    public Particles? particles;
    public List<SceneObject> Nitro_levels = [];
    int filling;

    protected override void OnStarted()
    {
        foreach ((ECarLiquidType type, GenericItemSlot slot) in slotsForCanisters)
            slot.Keeper = player =>
            {
                if (player.state.HoldsSomething()) TakeFrom(player, slot);
                else AutoStart(player.world, type);
            };
        Offer(true);
    }

    /// <summary>Takes the canister from wherever it is.</summary>
    public void AutoStart(GameWorld world, ECarLiquidType type)
    {
        if (world.canisters.Find(one => one.IsAlive() && one.liquidType == type) is not { } canister)
        {
            Clog.LogError("Canister not found");
            return;
        }
        if (canister.prop.isHeld) world.player?.Hands.ForceDropEverythingInHands(null);
        if (FindSlotForCanister(type) is not { } slot) return;
        HideEmptySlots();
        if (TryPlaceAt(slot, canister) && world.player is { } player) StartRoutine(ShowTo(player, slot.slotPos));
    }

    /// <summary>He looked at her while he asked; his canister stands at the other end of the counter.</summary>
    static IEnumerator<Wait> ShowTo(PlayerController player, Transform slot)
    {
        player.Head.FocusOn(slot, Counter);
        yield return Wait.RealSeconds(SecondsToNotice);
        if (player.IsAlive()) player.Head.StopFocusIfTarget(slot);
    }

    public GenericItemSlot? FindSlotForCanister(ECarLiquidType type)
    {
        if (slotsForCanisters.TryGetValue(type, out GenericItemSlot? slot)) return slot;
        Clog.LogError($"Canister slot for type '{type}' couldn't be found!");
        return null;
    }

    public void HideEmptySlots()
    {
        foreach (GenericItemSlot slot in slotsForCanisters.Values)
            if (!slot.isOccupied)
                slot.Visualize(false);
    }

    /// <summary>What the player holds goes into that slot, if it belongs there.</summary>
    public void TakeFrom(PlayerController player, GenericItemSlot slot)
    {
        if (player.state.HeldPart is { } bottle)
        {
            if (!TryPlaceNitroAt(slot, bottle)) return;
            player.Hands.SetHeldPartNull();
            player.assembler?.OnResetHeldPart(bottle);
            player.world.asmSounds?.PlayCarPartInstalled();
            return;
        }
        // Whichever place he points at: each liquid has its own.
        if (!player.state.IsHolding(out LiquidCanister? canister) || !TryPlaceAt(FindSlotForCanister(canister.liquidType) ?? slot, canister)) return;
        player.world.pouring.StopPouringSequence();
        player.Hands.SetHoldNothing();
        player.world.asmSounds?.PlayCarPartInstalled();
    }

    public bool TryPlaceAt(GenericItemSlot slot, LiquidCanister canister)
    {
        if (slot.placedEntity == canister) slot.RemoveEntity(); // full, and never fetched
        if (slot.isOccupied || FindSlotForCanister(canister.liquidType) != slot) return false;
        canister.ToggleLiquidMode(true);
        slot.IsBusy = true;
        slot.PlaceItem(canister, canister.prop);
        canister.Enabled = false; // or it would still tilt, as over the tank that it comes from
        StartRoutine(RefillCanister(slot, canister));
        return true;
    }

    /// <summary>The bottle is a part of the car; what it fills is the car's nitro.</summary>
    public bool TryPlaceNitroAt(GenericItemSlot slot, MainCarPart part)
    {
        if (slot.isOccupied || FindSlotForCanister(ECarLiquidType.Nitro) != slot) return false;
        (part.Flags.IsHeld, part.Flags.IsInstalled) = (false, false);
        part.heldPart.PlaceAt(slot.slotPos);
        part.ToggleColliders(false);
        slot.IsBusy = true;
        slot.Visualize(false);
        StartRoutine(RefillNitro(slot, part));
        return true;
    }

    public void ShowNitroLevel(int nitroLevel) => Nitro_levels[Math.Clamp(nitroLevel - 1, 0, Nitro_levels.Count - 1)].Active = true;

    public void HideNitro()
    {
        foreach (SceneObject level in Nitro_levels) level.Active = false;
    }

    /// <summary>Whoever watches his canister being filled is not asked for the one beside it.</summary>
    void Offer(bool on)
    {
        // The bottle for nitro hangs in the car.
        foreach ((ECarLiquidType type, GenericItemSlot slot) in slotsForCanisters) (slot.Asks, slot.Service) = (on ? new Need("refill_bring") : null, on && type != ECarLiquidType.Nitro ? fill : null);
    }

    IEnumerator<Wait> RefillCanister(GenericItemSlot slot, LiquidCanister canister)
    {
        yield return Wait.RealSeconds(BeforeTalk);
        Begin();
        yield return Wait.RealSeconds(BeforeFilling);
        canister.prop.TurnOnColliders(); // or one would look through it at the next place
        SceneObject pump = Stage.Content.Template("workshop/props/filling").Spawn(slot.Object);
        while (canister.LeftAmount01() < 1)
        {
            canister.SetAmount01(Math.Min(canister.LeftAmount01() + Stage.Clock.RealFrameSeconds * fillSpeed, 1));
            yield return Wait.Frame;
        }
        pump.Destroy();
        canister.SetDataFull();
        canister.ToggleLiquidMode(false);
        slot.IsBusy = false;
        End();
    }

    IEnumerator<Wait> RefillNitro(GenericItemSlot slot, MainCarPart part)
    {
        yield return Wait.RealSeconds(BeforeTalk);
        Begin();
        yield return Wait.RealSeconds(BeforeFilling);
        if (world.mainCarView is { } car) FillUp(car);
        part.ToggleColliders(true);
        slot.IsBusy = false;
        End();
    }

    static void FillUp(CarView car)
    {
        CarData data = car.carData!;
        (data.nitroCharges, data.nitroMaxCharges, data.nitroAmount) = (car.State.nitroLevel, car.State.nitroLevel, 1);
    }

    void Begin()
    {
        filling++;
        Offer(false);
        storeNpc?.Remark(EOccasion.Pouring, Counter);
        storeNpc?.AnimateLooped("talk");
        Sponsors.Thank("get_liquid");
    }

    void End()
    {
        if (--filling == 0) Offer(true);
        storeNpc?.ExitPrevAnimation();
        storeNpc?.Animate("dance");
        storeNpc?.Remark(EOccasion.Poured, Counter);
        particles?.Play();
    }
}
