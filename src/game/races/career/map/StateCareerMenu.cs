namespace Kestrum;

/// <summary>The player looks where he has got to in the races, and starts one.</summary>
public sealed class StateCareerMenu(GameWorld world, GameStateMachine sm, CareerUI careerUI) : StateBase(sm)
{
    CareerLevelPanelUI Panel => careerUI.levelPanel;

    public override Task Enter(CancellationToken token)
    {
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Career;
        CareerData career = world.ds.GetData<CareerData>()!;
        CareerDataService.AddSavesIfMissing(career, world.careerDb);
        careerUI.returnBtn.AddMainCallback(OnReturnBtn);
        Panel.OnPlayCalled += TryPlayRace;
        Panel.playBtn.AddMainCallback(TryPlayRace);
        Panel.mendBtn.AddMainCallback(MendCar);
        Panel.dialogBtn.AddMainCallback(careerUI.EnterDialogue);
        Panel.freeBtn.AddMainCallback(DriveAbout);
        careerUI.Show(world, career);
        WorldState.Arrive();
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        careerUI.returnBtn.ClearAllCallbacks();
        Panel.OnPlayCalled -= TryPlayRace;
        Panel.playBtn.ClearAllCallbacks();
        Panel.mendBtn.ClearAllCallbacks();
        Panel.dialogBtn.ClearAllCallbacks();
        Panel.freeBtn.ClearAllCallbacks();
        careerUI.Hide();
        return Task.CompletedTask;
    }

    void TryPlayRace()
    {
        if (WorldState.UIInputBlocked) return;
        if (!Panel.IsCarReady)
        {
            WorldState.TryLeave();
            world.sceneService.LoadAssembleScene(skipLoading: false);
            return;
        }
        Panel.ChooseOpenRace();
        RaceMeta wanted = Panel.CurrentRace;
        if (CareerRaces.TryStart(world, careerUI.CurrentLevel, Panel.CurrentRaceInd) == ERaceStart.TooLittleEnergy)
        {
            // He may have gone elsewhere while he listened to the sponsor.
            Refusal.Energy(world, wanted.energyCost, () => { if (careerUI.IsAlive() && careerUI.Object.ActiveInTree && Panel.CurrentRace == wanted) TryPlayRace(); });
            return;
        }
        WorldState.TryLeave();
        SoundManager.Inst?.Play(world.audioClipsDb.nitroIntro, loop: false);
    }

    /// <summary>The one that would race, which need not be the one he works on.</summary>
    void MendCar()
    {
        if (!WorldState.TryLeave()) return;
        world.Data.gpd.carId = PlayersCar.FindReady(world);
        world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    void DriveAbout()
    {
        if (!WorldState.TryLeave()) return;
        CareerRaces.DriveAbout(world, Panel.CurrentRace);
    }

    void OnReturnBtn()
    {
        if (WorldState.UIInputBlocked) return;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }
}
