/*
 * Draws the list of steps and the controls at the tank, and passes drags and keys on to whoever
 * runs the pouring. ShowStepsForSequence takes the context and fills the list; ShowPouringMode
 * then brings in the callbacks, which OnDrag and EveryFrame call until HidePouringMode clears
 * them. The list and the pouring controls are shown and hidden separately, so leaving the tank
 * keeps the steps. After the first drawing, the list is marked again only when the context raises
 * isUIDirty, which is lowered here.
 */
namespace Kestrum;

/// <summary>Leads through filling a tank: the steps, the cap to twist, and how full both ends are.</summary>
public sealed class LiquidPouringUI : Component, IEveryFrame
{
    const float TwistPixelsPerSecond = 420, HintBelowCap = 110;

    /// <summary>One short drag is enough, straight or round the cap.</summary>
    const float Grip = 2;

    [Handed] readonly IWithIcons world = null!;

    /// <summary>The list of steps, what it is for, and its lines.</summary>
    public SceneObject instructionsWidget = null!;
    public LocalizedTextPrinter title = null!;
    public List<InstructionLine> lines = [];

    /// <summary>Everything that shows only at the tank.</summary>
    public SceneObject pouringWidget = null!;
    public PointerSignals touch = null!;
    public MyButton exitBtn = null!;
    public ProperButton pourButton = null!;
    public Rect capHintUI = null!;
    public LocalizedTextPrinter capHintText = null!;
    public Image canisterFill = null!, tankFill = null!, tankTypeIcon = null!;
    public Label canisterLeftTxt = null!, tankFillText = null!;
    public SceneObject emptyTankWarning = null!, levels = null!;
    public Image warningSign = null!;
    public Color lineActiveColor, linePassiveColor, warning, danger;

    /// <summary>
    /// The whole percents printed last. They begin at -1, which no share gives, so that even a
    /// first 0 is printed.
    /// </summary>
    int shownCanister = -1, shownTank = -1;
    /// <summary>
    /// Both are null away from the tank, so drags and keys then do nothing.
    /// </summary>
    Action<float>? twist;
    Action<bool>? update;

    /// <summary>The cap that the hint follows.</summary>
    [NotAuthored] public Transform? capHintTarget;
    [NotAuthored] public LiquidPourContext? state { get; private set; }

    /// <summary>
    /// There must be at least as many lines as the sequence has steps, because UpdateSteps indexes
    /// one by the other. Show has to run before UpdateSteps: it clears what Mark then decides the
    /// visibility by.
    /// </summary>
    public void ShowStepsForSequence(LiquidPourContext context)
    {
        state = context;
        title.TranslatePrintNow(context.TitleId);
        for (int i = 0; i < lines.Count; i++)
        {
            lines[i].Object.Active = i < context.CurrentSteps.Count;
            if (i < context.CurrentSteps.Count) lines[i].Show(context.CurrentSteps[i]);
        }
        UpdateSteps();
        Object.Active = instructionsWidget.Active = true;
        pouringWidget.Active = false;
        // Without a canister the comparison with null is false, and the warning stays off.
        emptyTankWarning.Active = context.canister?.LeftAmount01() <= 0.01f;
    }

    public void HideAndReset()
    {
        state = null;
        Object.Active = false;
    }

    public void ShowPouringMode(ECarLiquidType tankLiquidType, Action returnCallback, Action<float> twistCallback, Action<bool> updateCallback)
    {
        (twist, update) = (twistCallback, updateCallback);
        exitBtn.OverrideMainCallback(returnCallback);
        tankTypeIcon.Sprite = world.uiDb.GetLiquidIcon(tankLiquidType);
        emptyTankWarning.Active = false;
        Object.Active = pouringWidget.Active = true;
        capHintText.TranslatePrintNow(Stage.Input.HasTouchScreen ? "pour_twist" : "pour_twist_key");
        ShowPourButton(false);
        ShowWarning(0);
    }

    public void HidePouringMode()
    {
        (twist, update, capHintTarget) = (null, null, null);
        pouringWidget.Active = false;
    }

    public void ShowPourButton(bool on) => pourButton.Object.Active = levels.Active = on;

    /// <summary>0 is none, 1 soon, 2 now.</summary>
    public void ShowWarning(int level)
    {
        warningSign.Enabled = level > 0;
        warningSign.Color = level > 1 ? danger : warning;
    }

    public void UpdateFillAmount(float fillCanister, float fillTank)
    {
        Show(canisterFill, canisterLeftTxt, fillCanister, ref shownCanister);
        Show(tankFill, tankFillText, fillTank, ref shownTank);
    }

    /// <summary>
    /// Input goes out before the list is drawn, so a cap opened or a step finished by it can show
    /// in the same frame. The callbacks may also end the sequence and clear the state, which the
    /// check further down allows for.
    /// </summary>
    public void EveryFrame(float seconds)
    {
        Input input = Stage.Input;
        // Keys twist as well: a drag is hard on a pad, and whoever has brought the canister still has his finger on that button.
        float keys = (input.IsHeld(Key.D) || input.IsHeld(Key.Right) || input.IsHeld(Key.E) || input.IsHeld(Key.South) ? 1 : 0) - (input.IsHeld(Key.A) || input.IsHeld(Key.Left) ? 1 : 0) + input.LeftStick.X;
        // Opposite keys cancel out, and the stick adds to them. One key at 60 frames a second
        // gives 420 / 60 = 7 pixels a frame.
        if (keys != 0) twist?.Invoke(keys * TwistPixelsPerSecond * seconds);
        // Called with false too, since that is what tilts the canister back. E and South both
        // twist and pour; the substate ignores whichever does not suit its current state.
        update?.Invoke(pourButton.IsDown || input.IsHeld(Key.Space) || input.IsHeld(Key.E) || input.IsHeld(Key.South) || input.IsHeld(Key.RightTrigger));

        capHintUI.Object.Active = capHintTarget != null;
        // Z above 0 means that the cap is in front of the camera; otherwise the hint keeps its
        // last place. Dividing by the scale turns screen pixels into canvas units: at scale 2,
        // (800, 600) becomes (400, 300), and then 190 in height.
        if (capHintTarget != null && Stage.Drawing.Camera?.ToScreen(capHintTarget.Position) is { Z: > 0 } seen)
            capHintUI.Position = new Vector2(seen.X, seen.Y) / capHintUI.Canvas!.Scale - new Vector2(0, HintBelowCap);
        instructionsWidget.Active = !WorldState.IsDialogue && !Stage.Drawing.IsFilm;
        if (state is not { isUIDirty: true }) return;
        state.isUIDirty = false;
        UpdateSteps();
    }

    protected override void OnEnabled()
    {
        capHintUI.KeepsPlace = true;
        touch.Dragged.Add(OnDrag);
    }
    protected override void OnDisabled() => touch.Dragged.Remove(OnDrag);

    /// <summary>
    /// The whole length of the drag counts, and its horizontal part gives only the direction: (-3,
    /// 4) is 5 long and turns by -10.
    /// </summary>
    void OnDrag(Pointer pointer) => twist?.Invoke(Grip * MathF.CopySign(pointer.Delta.Length(), pointer.Delta.X));

    void UpdateSteps()
    {
        IReadOnlyList<LiquidPourStep> steps = state!.CurrentSteps;
        // Nobody reaches the plug before the car is up.
        int now = 0;
        while (now < state.stepIndex && steps[now].completed) now++;
        for (int i = 0; i < steps.Count; i++) lines[i].Mark(steps[i].completed, i == now ? lineActiveColor : linePassiveColor);
    }

    /// <summary>
    /// The bar moves with every call, but the text is set only when the rounded percent changes:
    /// 0.503 and 0.504 both print as 50.
    /// </summary>
    static void Show(Image bar, Label text, float share, ref int shown)
    {
        bar.Fill = share;
        int now = (int)MathF.Round(share * 100);
        if (now == shown) return;
        shown = now;
        text.Text = RLM.Percent(now);
    }
}

/// <summary>One step of the list.</summary>
public sealed class InstructionLine : Component
{
    public LocalizedTextPrinter text = null!;
    public Image checkmark = null!, background = null!;

    /// <summary>
    /// Turns true once the step has been seen undone and stays so until Show, so a step finished
    /// later keeps its line and gets a checkmark, while one done from the start stays hidden.
    /// </summary>
    bool isNews;

    public void Show(LiquidPourStep step)
    {
        isNews = false;
        text.TranslatePrintNow(step.tipId);
    }

    /// <summary>What needed no doing before he came is no step of his.</summary>
    public void Mark(bool done, Color color)
    {
        Object.Active = isNews |= !done;
        (checkmark.Enabled, background.Color) = (done, color);
    }
}
