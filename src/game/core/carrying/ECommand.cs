namespace Kestrum;

/// <summary>What the player can do with what he holds and looks at. Icons are named after these.</summary>
public enum ECommand
{
    None, Grab, Drop, Install, Uninstall, OpenClose, EnterScrewing, ScrewInstall, ExitScrewing, Crouch, StandUp,
    ChangeHeightCarLift, ToggleEngine, OpenGarageDoors, CloseGarageDoors, StartAttachTrailer, StopAttachTrailer,
    DetachTrailer, SwitchSeat, SitIntoCar, ExitCar, InstallFuelGun, UninstallFuelgun, CloseFuelCap,
    AttachWheelToBalancer, PutIntoTrunk, TakeAwayFromTrunk, GiveToNpc, TalkWithNpc, PutItemToSlot,
    MusicControls, PourLiquidToTank, RemoveDrainageCap, SpeedUpProcess, BeginCharging, Check,

    /// <summary>Whatever the thing itself says; see <see cref="Offer"/>.</summary>
    Use, UseOther,
}
