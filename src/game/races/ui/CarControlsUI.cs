namespace Kestrum;

/// <summary>For races in which one only shifts: how fast the engine turns, when the moment is right, and how the last one was.</summary>
public sealed class CarControlsUI : Component, IEveryFrame
{
    const float CameraOffsetWhenShifting = 1.1f, CameraOffsetDuration = 4, CameraOffsetAtStart = 1.3f;
    const float SecondsShown = 0.9f, SecondsToRead = 1.8f, PressesTwice = 0.4f;
    const int KnowsHow = 2; // gears in a row
    static readonly string[] results = ["Early", "Perfect", "Late"], reasons = ["race_early_why", "race_perfect_why", "race_late_why"];
    static readonly string[] streaks = ["", "", "×2", "×3", "×4", "×5", "×6", "×7", "×8"];

    public Label gearText = null!, speedText = null!;
    public LocalizedTextPrinter switchResultText = null!;
    public SceneObject resultPlate = null!;

    /// <summary>What it brought or cost, for who does not hit every gear yet.</summary>
    public Label reasonText = null!;

    /// <summary>Over the dial, the key, from the right moment on until he shifts.</summary>
    public SceneObject shiftNow = null!;
    public Image shiftNowPlate = null!;

    /// <summary>How many gears in a row came in the right moment.</summary>
    public Label streakText = null!;

    /// <summary>Behind the gear: lights up in the right moment, and once it is over.</summary>
    public Image lamp = null!;

    /// <summary>By the moment: too early, perfect, late.</summary>
    public Color[] lampColors = [];
    public SoundID[] shiftSounds = [];

    /// <summary>The right moment begins: who watches the road hears it.</summary>
    public SoundID momentSound = null!;

    /// <summary>What there is to do, until the first gear is behind him; and before the start.</summary>
    public SceneObject explained = null!, ready = null!;

    /// <summary>Arcs that begin at the same end as the dial.</summary>
    public Image greenZoneImage = null!, redZoneImage = null!;
    public HalfCircleSpeedNeedleUI speedNeedle = null!;
    public MyButton gearShiftUpBtn = null!;
    public PointerSignals touch = null!;

    /// <summary>Do the same as the button.</summary>
    public Key[] shiftKeys = [];

    public NitroGauge nitro = new();
    public Quorv_UIController nitroPedal = null!;

    /// <summary>At the end of the dial.</summary>
    float maxUIRpm = 8000;
    IDragRaceCar? target;
    DragRaceCamera? camera;
    int currentGear = -1, speed = -1, moment = -1, streak;
    bool mayShift;
    float shownFor, showsFor, lateFor;

    /// <summary>On the grid the dial lives already: whoever revs sees where the needle stands.</summary>
    public void Wait(IDragRaceCar target, DragRaceCamera camera)
    {
        SetReceiver(target, camera);
        resultPlate.Active = explained.Active = shiftNow.Active = mayShift = false;
        Enabled = true;
        ready.Active = !Stage.Input.HasTouchScreen; // fingers have no gas here
        ShowGear(target.GetGearIndex());
    }

    public void SetReceiver(IDragRaceCar target, DragRaceCamera camera)
    {
        (this.target, this.camera, maxUIRpm) = (target, camera, target.GetMaxRpm());
        ShowZones();
    }

    public void ActivateGearInput(bool active)
    {
        gearShiftUpBtn.RemoveMainCallback(ShiftUp);
        touch.Down.Remove(OnTouch);
        if (active)
        {
            gearShiftUpBtn.AddMainCallback(ShiftUp);
            touch.Down.Add(OnTouch);
        }
        Enabled = mayShift = active;
        resultPlate.Active = explained.Active = ready.Active = shiftNow.Active = false;
        streak = 0;
        if (target != null) ShowGear(target.GetGearIndex());
        if (!active) return;
        camera?.AddOffsetMultiplier(CameraOffsetAtStart, CameraOffsetDuration);
        if (target is { HasStartedWell: true }) Praise();
        else if (target != null && !Stage.Input.HasTouchScreen) Say("race_slow_start", RLM.TranslateInsert("race_slow_start_why", Tenths(DragRaceCarController.GoodStart)));
    }

    void OnTouch(Pointer finger) => ShiftUp();

    public void ShiftUp()
    {
        if (target == null || target.GetGearIndex() >= target.GetGearsCount() - 1) return;
        if (target.Car.shiftingNow || shownFor < PressesTwice)
        {
            // He is heard, and what he reads of the last gear stays.
            SoundManager.Inst?.Play(shiftSounds[0], loop: false);
            gearText.Transform.PunchScale(new Vector3(0.1f), 0.3f, 10);
            return;
        }
        float progress = 0;
        int state = 0;
        target.GetNextGearProgress(ref progress, ref state);
        if (state > 0 && !target.ShiftGearUp()) return;
        bool isLearning = streak < KnowsHow;
        streak = state == 1 ? streak + 1 : 0;
        Say(results[state], isLearning || state != 1 ? RLM.TranslateInsert(reasons[state], Tenths(lateFor)) : "");
        SoundManager.Inst?.Play(shiftSounds[state], loop: false);
        if (state == 0) return;
        if (state == 1) target.AddBonusPower();
        else target.SubtractPenaltyPower();
        if (currentGear + 1 >= target.GetGearsCount()) return;
        ShowGear(currentGear + 1);
        gearText.Transform.PunchScale(new Vector3(0.1f), 0.3f, 10);
        camera?.AddOffsetMultiplier(CameraOffsetWhenShifting, CameraOffsetDuration);
    }

    public void EveryFrame(float seconds)
    {
        if (target == null || Stage.Clock.TimeScale == 0) return; // the keys belong to a menu
        foreach (Key key in shiftKeys)
            if (mayShift && Stage.Input.WasPressed(key))
                ShiftUp();
        speedNeedle.value = target.GetRpm() / maxUIRpm;
        nitro.Show(target.Car);
        target.NitroByFinger = nitroPedal.input;
        LightLamp();
        lateFor = moment == 2 ? lateFor + seconds : 0;
        ShowSpeed((int)MathF.Round(MathF.Abs(target.GetSpeed())));
        shownFor += seconds;
        if (shownFor > showsFor && resultPlate.Active) resultPlate.Active = false;
        if (target.GetGearIndex() > currentGear) ShowGear(target.GetGearIndex()); // where the car drives itself
        bool isNew = mayShift && currentGear == 0 && !resultPlate.Active && !shiftNow.Active;
        if (explained.Active != isNew) explained.Active = isNew;
    }

    void Praise()
    {
        streak = 1;
        Say(results[1], "");
        SoundManager.Inst?.Play(shiftSounds[1], loop: false);
    }

    void LightLamp()
    {
        float progress = 0;
        int now = 0;
        if (currentGear < target!.GetGearsCount() - 1) target.GetNextGearProgress(ref progress, ref now);
        if (now == moment) return;
        moment = now;
        lamp.Color = shiftNowPlate.Color = lampColors[now];
        shiftNow.Active = mayShift && now > 0 && streak < KnowsHow && Stage.Input.Device != InputDevice.Touch;
        if (shiftNow.Active) resultPlate.Active = false;
        if (now != 1) return;
        lamp.Transform.PunchScale(new Vector3(0.12f), 0.25f);
        shiftNow.Transform.PunchScale(new Vector3(0.2f), 0.35f);
        SoundManager.Inst?.Play(momentSound, loop: false);
    }

    void ShowSpeed(int now)
    {
        if (now == speed) return;
        speed = now;
        speedText.Text = $"{now}";
    }

    void ShowGear(int gear)
    {
        currentGear = gear;
        gearText.Text = $"{gear + 1}";
        ShowZones();
    }

    void ShowZones()
    {
        bool isLast = currentGear >= target!.GetGearsCount() - 1;
        greenZoneImage.Object.Active = redZoneImage.Object.Active = !isLast; // there is nothing left to time
        gearShiftUpBtn.Object.Active = mayShift && !isLast;
        float perfect = target.GetPerfectRPMForNextGear() / maxUIRpm;
        // They lie over each other: what is left of the green one is the right moment.
        greenZoneImage.Fill = Math.Clamp(1 - perfect * DragRaceCarController.PerfectProgressMin, 0, 1) / 2;
        redZoneImage.Fill = Math.Clamp(1 - perfect * DragRaceCarController.PerfectProgressMax, 0, 1) / 2;
    }

    static string Tenths(float seconds) => MathF.Max(seconds, 0.1f).ToString("0.0", RLM.Culture);

    void Say(string key, string reason)
    {
        (resultPlate.Active, shownFor, showsFor) = (true, 0, reason == "" ? SecondsShown : SecondsToRead);
        reasonText.Text = reason;
        reasonText.Object.Active = reason != "";
        switchResultText.TranslatePrintNow(key);
        streakText.Text = streaks[Math.Min(streak, streaks.Length - 1)];
        resultPlate.Transform.PunchScale(new Vector3(0.15f), 0.3f);
    }
}
