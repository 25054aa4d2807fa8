namespace Kestrum;

/// <summary>The radio of a car: the player's tunes, the way through them, and how hard the speakers work.</summary>
public sealed class MusicControlsUI : Component, IEveryFrame
{
    const string Covers = "ui/covers/";

    /// <summary>A knob that is turned less too far has only been let go at its end.</summary>
    const float Hair = 0.01f;

    static readonly Key[] goOn = [Key.W, Key.S, Key.M];

    [Handed] readonly IWithWorkshop world = null!;
    [Authored] MyButton btnPlay = null!, btnNext = null!, btnPrevious = null!, btnLoop = null!, btnRandom = null!, returnBtn = null!;
    [Authored] Image playIcon = null!;
    [Authored] Sprite play = null!, pause = null!;
    [Authored] MusicSelectionUI selectionUI = null!;
    [Authored] Slider progress = null!, gainKnob = null!, volumeKnob = null!;

    /// <summary>What his subwoofer and his amplifier cannot do is greyed out.</summary>
    [Authored] Image gainLimit = null!, volumeLimit = null!;
    [Authored] Toggle damageToggle = null!;

    /// <summary>Beside a knob that is far up, first a warning and then more.</summary>
    [Authored] Image gainAlarm = null!, volumeAlarm = null!;
    [Authored] Color alarmColorWarn, alarmColorDanger;

    /// <summary>Why nothing plays, why a knob goes no further, or what the warning beside it means.</summary>
    [Authored] Label advice = null!;

    /// <summary>The cover of what plays; files of the player's own have none.</summary>
    [Authored] Image cover = null!;
    [Authored] Sprite noCover = null!;
    [Authored] Label titleTxt = null!, timeTxt = null!;

    /// <summary>Makes it small: what goes then.</summary>
    [Authored] MyButton btnMinimize = null!;
    [Authored] List<SceneObject> onlyLarge = [];

    /// <summary>Where one can play, and what stands there where the stereo is not complete.</summary>
    [Authored] List<SceneObject> activeObject = [], lockedObject = [];

    PlayerController? player;
    InteriorSound? sound;
    bool isPlaying, isNew = true;
    int shownSecond;

    /// <summary>True while the player looks at it.</summary>
    public static bool IsOpen => Stage.Current.Scenes.FindFirst<MusicControlsUI>() != null;

    /// <summary>Without a player where a car has a driver only, such as in the arena.</summary>
    public static void Open(PlayerController? player, InteriorSound sound)
    {
        if (!IsOpen) Stage.Current.Content.Template("ui/music/controls").Spawn<MusicControlsUI>()!.Show(player, sound);
    }

    /// <summary>Before whatever else these keys are for.</summary>
    public override int FrameOrder => -60;

    bool IsAtTheWheel => player == null || player.state.flags.isDriver;

    public void OnReturn() => Object.Destroy();

    public void EveryFrame(float seconds)
    {
        // The key that opened it closes it, and whoever wants to go on or to see the map need not close it first.
        if (!isNew && Array.Exists(goOn, Stage.Input.WasPressed)) Object.Active = false;
        if (!isNew && (Stage.Input.WasPressed(Key.Y) || !Object.Active)) OnReturn();
        isNew = false;
        if (sound.IsAlive() && player is not { IsDestroyed: true })
        {
            if (sound.isActive != isPlaying) ShowPlaying();
            progress.SetQuietly(sound.Progress);
            ShowTime();
        }
        else OnReturn();
    }

    protected override void OnDisabled()
    {
        if (sound.IsAlive())
        {
            sound.OnTuneChanged -= ShowTune;
            sound.OnUpdatedTotalPower -= SyncKnobsValues;
        }
        Stage.Clock.GoOn(this);
        if (player is { IsDestroyed: true }) return;
        if (IsAtTheWheel && sound.IsAlive()) sound.car.Quorv.SetCanControl(true);
        if (player == null) return;
        player.attention.GiveBack(this);
        world.assemblingScene?.assemblingUI?.Show();
        player.state.forceDefineCommands = true;
    }

    void Show(PlayerController? who, InteriorSound stereo)
    {
        (player, sound) = (who, stereo);
        player?.attention.Take(this, Holds.Everything);
        world.assemblingScene?.assemblingUI?.Close();
        // Who looks for a tune takes his foot off the pedal; a race waits for him.
        if (WorldState.GameMode == EGameMode.Racing) Stage.Clock.Pause(this);
        if (IsAtTheWheel) sound.car.Quorv.SetCanControl(false);

        bool can = sound.car.State.canPlayMusic;
        foreach (SceneObject thing in activeObject) thing.Active = can;
        foreach (SceneObject thing in lockedObject) thing.Active = !can;
        sound.ChooseUsualTune();

        returnBtn.AddMainCallback(OnReturn);
        btnPlay.AddMainCallback(PlayOrPause);
        btnNext.AddMainCallback(() => Skip(1));
        btnPrevious.AddMainCallback(() => Skip(-1));
        btnLoop.AddMainCallback(() => Switch(btnLoop, sound.SetLoop, !sound.Data.loop));
        btnRandom.AddMainCallback(() => Switch(btnRandom, sound.SetRandom, !sound.Data.random));
        Switch(btnLoop, sound.SetLoop, sound.Data.loop);
        Switch(btnRandom, sound.SetRandom, sound.Data.random);
        btnMinimize.AddMainCallback(() => SetMinimized(!sound.Data.minimized));
        SetMinimized(sound.Data.minimized);
        progress.Changed.Add(ScrollTo);
        gainKnob.Changed.Add(OnGainChange);
        volumeKnob.Changed.Add(OnVolumeChange);
        damageToggle.SetQuietly(!sound.Data.damageDisabled);
        damageToggle.Changed.Add(on =>
        {
            sound.Data.damageDisabled = !on;
            ShowAlarms();
        });
        sound.OnTuneChanged += ShowTune;
        sound.OnUpdatedTotalPower += SyncKnobsValues;
        sound.UpdateTotalPower();
        SyncKnobsValues();
        selectionUI.Show(sound);
        ShowTune();
    }

    void SetMinimized(bool state)
    {
        sound!.Data.minimized = state;
        btnMinimize.SetChosen(state);
        foreach (SceneObject one in onlyLarge) one.Active = !state;
    }

    void PlayOrPause()
    {
        if (sound!.isActive) sound.Pause();
        else sound.Play();
        ShowPlaying();
    }

    void Skip(int step)
    {
        sound!.Skip(step);
        if (!sound.isActive) sound.Play();
    }

    static void Switch(MyButton button, Action<bool> set, bool on)
    {
        set(on);
        button.SetChosen(on);
    }

    void ScrollTo(float share) => sound!.ScrollTo(share);

    void OnGainChange(float gain)
    {
        sound!.SetGainT(gain);
        gainKnob.SetQuietly(sound.gainPowerT);
        ShowAlarms(gain > sound.gainPowerT + Hair ? "music_more_bass" : null);
    }

    void OnVolumeChange(float volume)
    {
        sound!.SetVolumeSetting(volume);
        volumeKnob.SetQuietly(sound.volumeSetting);
        ShowAlarms(volume > sound.volumeSetting + Hair ? "music_louder" : null);
    }

    void SyncKnobsValues()
    {
        gainKnob.SetQuietly(sound!.gainPowerT);
        volumeKnob.SetQuietly(sound.volumeSetting);
        (gainLimit.Fill, volumeLimit.Fill) = (1 - sound.Data.MaxGainPower, 1 - sound.Data.MaxVolumePower);
        ShowAlarms();
    }

    /// <param name="limit">What a knob lacks that was turned further than it goes.</param>
    void ShowAlarms(string? limit = null)
    {
        const float warnThreshold = 0.3f, dangerThreshold = 0.6f;
        bool spares = sound!.Data.damageDisabled;
        (gainAlarm.Color, volumeAlarm.Color) = (ColorOf(sound.gainPowerT), ColorOf(sound.volumeSetting));
        string? id = limit ?? (gainAlarm.Color == alarmColorDanger ? "music_breaks" : null);
        advice.Text = sound.car.Lights.NeededForPower?.Words ?? (id == null ? "" : RLM.Translate(id));

        Color ColorOf(float value) => spares || value < warnThreshold ? Color.Clear : value < dangerThreshold ? alarmColorWarn : alarmColorDanger;
    }

    void ShowTune()
    {
        selectionUI.ShowCurrent();
        cover.Sprite = sound!.config is { custom: false, uid: var tune } ? Stage.Content.Asset<Sprite>(Covers + tune) : noCover;
        titleTxt.Text = sound.config?.titleName ?? "";
        shownSecond = -1;
        ShowPlaying();
    }

    void ShowTime()
    {
        float length = sound!.config?.clip?.Seconds ?? 0;
        int second = (int)(sound.Progress * length);
        if (second == shownSecond) return;
        shownSecond = second;
        timeTxt.Text = $"{second / 60}:{second % 60:00} / {(int)length / 60}:{(int)length % 60:00}";
    }

    void ShowPlaying()
    {
        isPlaying = sound!.isActive;
        ShowAlarms();
        playIcon.Sprite = isPlaying ? pause : play;
    }
}
