/*
 * Names what a button can do, for the rules of CommandTable to choose from and its Commands
 * property to list.
 */
namespace Kestrum;

/// <summary>What the player can do with what he holds and looks at. Icons are named after these.</summary>
public enum ECommand
{
    /// <summary>
    /// None has to stay first: a default CommandRule, which stands for no match, relies on the zero
    /// value to leave both buttons empty.
    /// </summary>
    None, Grab, Drop, Install, Uninstall, OpenClose, EnterScrewing, ScrewInstall, ExitScrewing, Crouch, StandUp,
    EnterCarPaintMode, ChangeHeightCarLift, ToggleEngine, OpenGarageDoors, CloseGarageDoors, StartAttachTrailer,
    StopAttachTrailer, DetachTrailer, SwitchSeat, SitIntoCar, ExitCar, UseVendingMachine, InstallFuelGun,
    UninstallFuelgun, DrinkSoda, CloseFuelCap, StartPaintSurface, StopPaintSurface, RaiseHoist, LowerHoist,
    HoistEngine, UnHoistEngine, RotateEngineStand, AttachWheelToBalancer, EnterBalancing, PutIntoTrunk,
    TakeAwayFromTrunk, GiveToNpc, TalkWithNpc, PullLever, PutItemToSlot, OpenPaintCan, MusicControls, PourLiquidToTank,
    RemoveDrainageCap, GetSnowball, ThrowSnowball, EnterPlateEditing, SpeedUpProcess, BeginCharging,
    ChooseCarPartFromProvider,
}
