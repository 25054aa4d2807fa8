/*
 * Puts the saved settings into the controls, and passes what the player changes there to his
 * record and to the sound, camera, input or drawing concerned. Enable drops old subscriptions,
 * shows the values and only then listens; Disable takes the same subscriptions back. Lists of
 * choices report a position, so the array that filled a list must also be the one that translates
 * the position back. A control that is null is skipped both when showing and when listening.
 */
namespace Kestrum;

/// <summary>Connects the controls of the settings with the player's record and with what obeys it.</summary>
public sealed class BasicSettingsEditor(GameWorld world, SettingsUI ui)
{
    /// <summary>
    /// Used twice by ShowQuality, before the switch and after it.
    /// </summary>
    const int UntilSeen = 2; // frames

    /// <summary>
    /// Sorted by name, so a position in the dropdown is not the number of the ELanguage. ShowValues
    /// looks the position up here and OnLanguageChanged reads it back, both from this one array.
    /// </summary>
    readonly ELanguage[] languages = ByName(Stage.Current.Content);

    // Without tilting: the window knows nothing of how a screen is held.
    static readonly Quorv_Settings.MobileController[] touchControls =
        [Quorv_Settings.MobileController.Joystick, Quorv_Settings.MobileController.TouchScreen, Quorv_Settings.MobileController.SteeringWheel];

    /// <summary>
    /// OnQualityChanged casts the position straight to EQuality, which holds only while its values
    /// run from 0 without gaps. The ways to touch follow the order of touchControls, which must
    /// stay declared above: static fields are initialised from top to bottom, and it would still be
    /// null here.
    /// </summary>
    static readonly string[] qualities = [.. Enum.GetNames<EQuality>().Select(static quality => $"quality_{quality}")], waysToTouch = [.. touchControls.Select(static way => $"touch_{way}")];

    GlobalPlayerData Player => world.Data.gpd;
    ControlSaves Controls => ControlSaves.Of(world.ds);

    public void Enable()
    {
        // The settings can be opened again with the same editor; without this each handler would
        // be added a second time.
        Disable();
        // Comes before Listen, so that filling the controls is not taken for a change by the
        // player.
        ShowValues();
        Listen(true);
        if (ui.soundBtn != null) ui.soundBtn.OnUpdated += OnSoundStatusChange;
        if (ui.musicBtn != null) ui.musicBtn.OnUpdated += OnMusicStatusChange;
        RLM.OnUpdateAllTexts += NameChoices;
    }

    /// <summary>
    /// Needs a counterpart for each subscription in Enable. It also runs before anything was
    /// subscribed, as Enable begins with it.
    /// </summary>
    public void Disable()
    {
        Listen(false);
        if (ui.soundBtn != null) ui.soundBtn.OnUpdated -= OnSoundStatusChange;
        if (ui.musicBtn != null) ui.musicBtn.OnUpdated -= OnMusicStatusChange;
        RLM.OnUpdateAllTexts -= NameChoices;
    }

    /// <summary>
    /// One list serves adding and removing, so the two cannot drift apart. A new control needs a
    /// line here and one in ShowValues.
    /// </summary>
    void Listen(bool on)
    {
        Hear(ui.soundSlider?.Changed, OnSoundChangedVolume, on);
        Hear(ui.musicSlider?.Changed, OnMusicChangedVolume, on);
        Hear(ui.languageDropdown?.Changed, OnLanguageChanged, on);
        Hear(ui.qualityDropDown?.Changed, OnQualityChanged, on);
        Hear(ui.touchSteering?.Changed, OnTouchSteering, on);
        Hear(ui.voicesToggle?.Changed, OnVoices, on);
        Hear(ui.invertLook?.Changed, OnInvertLook, on);
        Hear(ui.fieldOfView?.Changed, OnFieldOfView, on);
        Hear(ui.fullScreenToggle?.Changed, OnFullScreen, on);
        Hear(ui.postProcessToggle?.Changed, Player.SetPostProcessState, on);
        Hear(ui.realtimeLightsToggle?.Changed, OnRealtimeLights, on);
        Hear(ui.moveSensSlider?.Changed, OnMoveSpeedChange, on);
        Hear(ui.rotationSensSlider?.Changed, OnRotationSpeedChange, on);
        Hear(ui.enableGearboxControlsToggle?.Changed, OnGearbox, on);
        Hear(ui.assemblingAutoAimToggle?.Changed, OnAssemblingAutoAim, on);
        Hear(ui.doOutlineToggle?.Changed, OnOutlineUpdated, on);
        Hear(ui.doShowTargetName?.Changed, OnShowLookAtNameUpdated, on);
    }

    /// <summary>
    /// The delegate is made anew for each call; removal relies on two delegates of the same method
    /// and target being equal.
    /// </summary>
    static void Hear<T>(Signal<T>? changed, Action<T> answer, bool on)
    {
        if (on) changed?.Add(answer);
        else changed?.Remove(answer);
    }

    void ShowValues()
    {
        WalkingConfig config = world.walking;
        ui.soundBtn?.InitState(Player.soundOn);
        ui.musicBtn?.InitState(Player.musicOn);
        ui.voicesToggle?.SetQuietly(Player.voicesOn);
        ui.soundSlider?.SetQuietly(Player.soundVolume);
        ui.musicSlider?.SetQuietly(Player.musicVolume);
        // The names have to be in the list before a position in it is chosen.
        if (ui.languageDropdown != null) ui.languageDropdown.Options = NamesOf(languages, Stage.Current.Content);
        ui.languageDropdown?.SetQuietly(Array.IndexOf(languages, Player.language));
        // Likewise gives both steppers their texts before their positions are set below.
        NameChoices(RLM.LanguageIndex);
        ui.qualityDropDown?.SetQuietly((int)Player.quality);
        ui.invertLook?.SetQuietly(Controls.invertsLook);
        ui.fieldOfView?.SetQuietly(ShareOf(Controls.fieldOfView, ControlSaves.NarrowestView, ControlSaves.WidestView));
        ui.touchSteering?.Object.Active = Stage.Current.Input.HasTouchScreen;
        // A saved way that is not offered gives -1 and is shown as the first one, the joystick.
        // The record itself keeps its value until the player picks another.
        ui.touchSteering?.SetQuietly(Math.Max(Array.IndexOf(touchControls, Player.raceControlsType), 0));
        ui.fullScreenToggle?.SetQuietly(Stage.Current.Drawing.FillsScreen);
        ui.postProcessToggle?.SetQuietly(Player.postProcessEnabled);
        ui.realtimeLightsToggle?.SetQuietly(Player.isRealtimeLight);
        ui.moveSensSlider?.SetQuietly(ShareOf(Player.moveSpeedMultiplier, config.moveSpeedMultiplierMin, config.moveSpeedMultiplierMax));
        ui.rotationSensSlider?.SetQuietly(ShareOf(Player.rotationSpeedMultiplier, config.rotationSpeedMultiplierMin, config.rotationSpeedMultiplierMax));
        ui.enableGearboxControlsToggle?.SetQuietly(Player.useGearbox);
        // The record says what is disabled, the toggle what is on, so these three are turned round
        // here and again in their handlers.
        ui.assemblingAutoAimToggle?.SetQuietly(!Player.assemblingAutoAimDisabled);
        ui.doOutlineToggle?.SetQuietly(!Player.disableOutlines);
        ui.doShowTargetName?.SetQuietly(!Player.disableLookAtName);
        // Sliders that were set quietly told nobody, so the numbers beside them are still the old
        // ones. Inactive objects are included, because a value may stand on a page that is hidden
        // now.
        var written = new List<SliderValue>();
        ui.Object.GetInTree(written, includeInactive: true);
        foreach (SliderValue value in written) value.Refresh();
    }

    void OnSoundStatusChange(bool isOn) => world.sounds?.SetStatusSound(Player.soundOn = isOn);
    void OnMusicStatusChange(bool isOn) => world.sounds?.SetStatusMusic(Player.musicOn = isOn);
    void OnVoices(bool isOn) => world.sounds?.SetVoices(Player.voicesOn = isOn);
    void OnSoundChangedVolume(float volume) => world.sounds?.SetVolume(Player.soundVolume = volume);
    void OnMusicChangedVolume(float volume) => world.sounds?.SetMusicVolume(Player.musicVolume = volume);

    /// <summary>Lists of such choices are slow the first time, and the first Escape is no time to wait.</summary>
    public static void Rehearse(Content content)
    {
        ELanguage[] languages = ByName(content);
        // The results are thrown away. What counts is that the search has run once for each of the
        // two enum types, as ShowValues will need it.
        Array.IndexOf(languages, ELanguage.English);
        Array.IndexOf(touchControls, touchControls[0]);
        NamesOf(languages, content);
    }

    static List<string> NamesOf(ELanguage[] languages, Content content) => [.. languages.Select(language => LocalizationsDB.NameOf(content, language))];

    /// <summary>
    /// The invariant culture keeps the order the same whatever culture the system is set to.
    /// </summary>
    static ELanguage[] ByName(Content content) => [.. LocalizationsDB.LanguagesOf(content).OrderBy(language => LocalizationsDB.NameOf(content, language), StringComparer.InvariantCulture)];

    void OnLanguageChanged(int index)
    {
        Player.language = languages[index];
        RLM.ChangeLanguageAndNotify((int)Player.language);
    }

    void OnQualityChanged(int index)
    {
        Player.UpdateQuality((EQuality)index);
        WindowSaves.Of(world.ds).triesQuality = false;
        Stage.Current.Tasks.Forget(ShowQuality(Stage.Current.Tasks));
    }

    /// <summary>The first picture of a quality takes long: before it stands still, the screen says why.</summary>
    async Task ShowQuality(Tasks tasks)
    {
        LoadingPanel.ShowLoadingAssetsScreen();
        for (int i = 0; i < UntilSeen; i++) await tasks.NextFrame(default);
        // Reads the record after the wait, not the position that was clicked: of two quick
        // changes, both runs apply the later one.
        QualityController.Inst.TryChangeQuality(Player.quality);
        // Keeps the loading screen up while the first frames after the switch go by.
        for (int i = 0; i < UntilSeen; i++) await tasks.NextFrame(default);
        LoadingPanel.HideLoadingAssetsScreen();
    }

    void OnTouchSteering(int index) => Quorv.SetMobileController(Player.raceControlsType = touchControls[index]);

    /// <summary>
    /// Assigned from right to left: the saved value first, then the input that obeys it.
    /// </summary>
    void OnInvertLook(bool isOn) => Stage.Current.Input.InvertsLook = Controls.invertsLook = isOn;

    void OnFieldOfView(float share)
    {
        Controls.fieldOfView = float.Lerp(ControlSaves.NarrowestView, ControlSaves.WidestView, share);
        // The value is saved either way; the camera follows only where there is one.
        if (world.playerCamera.IsAlive()) world.playerCamera.SetFieldOfView(Controls.fieldOfView);
    }

    void OnFullScreen(bool isOn) => Stage.Current.Drawing.FillsScreen = WindowSaves.Of(world.ds).fillsScreen = isOn;

    void OnRealtimeLights(bool isOn)
    {
        Player.isRealtimeLight = isOn;
        // Without a car in view only the record changes.
        world.mainCarView?.Lights.ToggleRealtimeLights(isOn);
    }

    /// <summary>
    /// float.Lerp does not stop at its ends, hence the clamp: between 0.5 and 2 a share of 0.5
    /// gives 1.25, and 1.2 counts as 1 and gives 2.
    /// </summary>
    void OnMoveSpeedChange(float share) =>
        Player.moveSpeedMultiplier = float.Lerp(world.walking.moveSpeedMultiplierMin, world.walking.moveSpeedMultiplierMax, Math.Clamp(share, 0, 1));

    void OnRotationSpeedChange(float share) =>
        Player.rotationSpeedMultiplier = float.Lerp(world.walking.rotationSpeedMultiplierMin, world.walking.rotationSpeedMultiplierMax, Math.Clamp(share, 0, 1));

    void OnGearbox(bool isManual) => Player.SetGearboxState(isManual);
    void OnAssemblingAutoAim(bool isOn) => Player.assemblingAutoAimDisabled = !isOn;
    void OnOutlineUpdated(bool isOn) => Player.disableOutlines = !isOn;
    void OnShowLookAtNameUpdated(bool isOn) => Player.disableLookAtName = !isOn;

    /// <summary>
    /// Runs at each change of language. The texts are replaced in the same order, so a chosen
    /// position keeps its meaning; the number of the language is there only because the event
    /// passes it.
    /// </summary>
    void NameChoices(int language)
    {
        if (ui.qualityDropDown != null) ui.qualityDropDown.Options = [.. qualities.Select(RLM.Translate)];
        if (ui.touchSteering != null) ui.touchSteering.Options = [.. waysToTouch.Select(RLM.Translate)];
    }

    /// <summary>
    /// The reverse of float.Lerp: 1.25 between 0.5 and 2 is 0.75 / 1.5, a share of 0.5. The two
    /// ends must differ, or it divides by zero; a value outside them gives a share outside 0 to 1.
    /// </summary>
    static float ShareOf(float value, float least, float greatest) => (value - least) / (greatest - least);
}
