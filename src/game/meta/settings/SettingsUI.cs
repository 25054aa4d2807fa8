using System.Net.NetworkInformation;

namespace Kestrum;

/// <summary>The settings. Each change counts at once; what a layout leaves out cannot be changed there.</summary>
public sealed class SettingsUI : Component
{
    [Handed] internal readonly GameWorld world = null!;
    public UIPage? page;
    public SwitchBtn? musicBtn, soundBtn;
    public Slider? musicSlider, soundSlider, moveSensSlider, rotationSensSlider, fieldOfView;
    public DropDown? languageDropdown;
    public Stepper? qualityDropDown, touchSteering;
    public Toggle? fullScreenToggle, postProcessToggle, realtimeLightsToggle, enableGearboxControlsToggle, assemblingAutoAimToggle, doOutlineToggle, doShowTargetName, invertLook, voicesToggle;
    public MyButton closeBtn = null!;

    /// <summary>Seen while there is no way to the internet.</summary>
    public SceneObject? noInternetMessage;

    /// <summary>Leads back to the garage from a scene.</summary>
    public MyButton? menuBtn;

    /// <summary>Leaves the game; all is saved.</summary>
    public MyButton? quitBtn;

    public BasicSettingsEditor? Editor { get; private set; }

    /// <summary>Whoever opened it says what comes after.</summary>
    [NotAuthored] public Action? ReturnCallback, MenuCallback;

    public void InitAndShow()
    {
        WorldState.Do(this, EGameMode.Settings);
        Editor ??= new BasicSettingsEditor(world, this);
        Editor.Enable();
        closeBtn.AddMainCallback(OnReturn);
        menuBtn?.AddMainCallback(ToMenu);
        quitBtn?.AddMainCallback(Stage.Leave);
        Object.Active = true;
        Stage.Tasks.Forget(TellWhetherOffline());
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        page?.Show();
    }

    public void HideAfterShow()
    {
        WorldState.LetGo(this);
        Editor?.Disable();
        if (page != null && Object.ActiveInTree) page.Close();
        else Off();
    }

    // Who goes home from here never closes them: the editor would keep the whole place in memory.
    protected override void OnDestroyed() => Editor?.Disable();

    /// <summary>The system may take longer to tell than a frame lasts.</summary>
    async Task TellWhetherOffline()
    {
        bool isOnline = await Task.Run(NetworkInterface.GetIsNetworkAvailable);
        if (noInternetMessage.IsAlive()) noInternetMessage.Active = !isOnline;
    }

    public void Off() => Object.Active = false;
    public void HideMenuBtn() => menuBtn?.Off();

    public void OnReturn() => ReturnCallback?.Invoke();
    public void ToMenu() => MenuCallback?.Invoke();
}
