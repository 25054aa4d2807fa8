namespace Kestrum;

/// <summary>The hook: takes the engine, and sets it down where it hangs.</summary>
public sealed class EngineHoistControlsView : Usable
{
    [Handed] readonly IWithWorkshop world = null!;

    /// <summary>What the main button does while an engine hangs there.</summary>
    public Offer setDown = new();

    EngineStandSystem? System => world.assemblingScene?.standSystem;

    public override Offer? MainNow => System is not { IsLifting: false } ? null : System.engineAtHoist ? setDown : main;

    public override Need? NeededFor(PlayerController player) =>
        player.car is not { } car || System is not { } system ? null : system.engineAtHoist ? system.NeededToSetDown(car) : system.NeededToHook(car);

    public override void Use(PlayerController player)
    {
        if (player.car is not { } car) return;
        if (System is { engineAtHoist: true }) System.UnHoistEngine(car);
        else System?.TryHoistEngine(car);
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(setDown), setDown);
    }
}
