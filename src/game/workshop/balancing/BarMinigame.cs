namespace Kestrum;

/// <summary>A bar sweeps to and fro on the balancer's screen; whoever stops it in the middle has balanced the wheel.</summary>
public sealed class BarMinigame : Component, IEveryFrame
{
    const float PauseAfterMiss = 0.69f;
    const int Scale = 69;

    /// <summary>Shares of the speed. Nobody shall stand there all evening: each miss makes it easier, and what nearly hits counts more and more.</summary>
    const float SlowerByMiss = 0.82f, Slowest = 0.45f;

    /// <summary>Shares of the way to each side. Practiced hands hang a wheel up so that little is missing.</summary>
    const float CloserByWheel = 0.72f, Closest = 0.4f;

    const float Pop = 0.25f, PopSeconds = 0.25f;

    /// <summary>Where pictures come seldom the bar is slower, so that as many of them show it in the green.</summary>
    const float LongestPicture = 1f / 30;

    /// <summary>The weight, and where it was stopped in vain the last time.</summary>
    public Rect bar = null!, lastMiss = null!;

    /// <summary>The green: whatever of the weight touches it counts.</summary>
    public Rect zone = null!;
    public Label resultTxt = null!;
    public LocalizedTextPrinter isBalancedPrinter = null!;
    public Image stateImg = null!;
    public Sprite successprite = null!, failureSprite = null!;

    /// <summary>Units of the screen: a second, to each side, and around the middle.</summary>
    public float speed = 520, limitX = 250, checkRadius = 34;
    public Color won = Color.White, missed = Color.White, neutral = Color.White;

    int direction = 1, shown = int.MaxValue;
    float pace = 1, swing = 1, before;
    Routine? resuming;

    [NotAuthored] public bool IsMoving { get; private set; }
    [NotAuthored] public bool isWon { get; private set; }

    [NotAuthored] public Action? WinCallback;

    public bool IsInZone() => Touches(bar.Position.X);

    bool Touches(float x) => MathF.Abs(x) <= (zone.Size.X + bar.Size.X) / 2;

    /// <summary>For the next wheel of somebody who has balanced so many.</summary>
    public void Prepare(int wheelsBefore)
    {
        Rest();
        ClearResults();
        lastMiss.Object.Active = isWon = false;
        swing = MathF.Max(MathF.Pow(CloserByWheel, wheelsBefore), Closest);
    }

    /// <summary>Each press is answered: before the bar moves it starts that, and while it rests after a miss it is told again.</summary>
    public void OnTryBtnPressed()
    {
        if (isWon) return;
        if (!IsMoving && !stateImg.Enabled)
        {
            ResumeMovement();
            return;
        }
        bool wasMoving = IsMoving;
        IsMoving = false;
        // His finger answers the picture before this one.
        if (wasMoving && !IsInZone() && Touches(before)) Place(before);
        // What only touches the green slips into it, so that nobody doubts it.
        float inside = (zone.Size.X - bar.Size.X) / 2;
        if (wasMoving && IsInZone()) Place(Math.Clamp(bar.Position.X, -inside, inside));
        SetStatus(wasMoving && IsInZone());
        stateImg.Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
        SoundManager.Inst?.Play(isWon ? SoundManager.Inst.Clips?.btnSlide1 : SoundManager.Inst.Clips?.btnCancel100, loop: false);
        lastMiss.Object.Active = !isWon;
        lastMiss.Position = lastMiss.Position with { X = bar.Position.X };
        if (isWon) WinCallback?.Invoke();
        if (!wasMoving) return;
        pace = isWon ? 1 : MathF.Max(pace * SlowerByMiss, Slowest);
        if (!isWon) resuming = StartRoutine(ResumeSoon());
    }

    public void ResumeMovement()
    {
        if (IsMoving || isWon) return;
        ClearResults();
        zone.Size = zone.Size with { X = 2 * checkRadius * (2 - pace) };
        before = bar.Position.X;
        IsMoving = true;
    }

    public void Rest()
    {
        resuming?.Stop();
        IsMoving = false;
    }

    public void SetStatus(bool hit)
    {
        isWon = hit;
        stateImg.Enabled = true;
        (stateImg.Sprite, stateImg.Color) = hit ? (successprite, won) : (failureSprite, missed);
        isBalancedPrinter.TranslatePrintNow(hit ? "promt_balanced" : "promt_not_balanced");
        isBalancedPrinter.textView.Color = resultTxt.Color = hit ? won : missed;
        if (hit) Show(0);
    }

    public void ClearResults()
    {
        stateImg.Enabled = false;
        isBalancedPrinter.ClearTextView();
        resultTxt.Color = neutral;
    }

    public void EveryFrame(float seconds)
    {
        if (Stage.Input.WasPressed(Key.Space)) OnTryBtnPressed();
        if (!IsMoving) return;
        float limit = limitX * swing, x = bar.Position.X + direction * speed * pace * MathF.Sqrt(swing) * MathF.Min(seconds, LongestPicture);
        if (MathF.Abs(x) >= limit) (x, direction) = (Math.Clamp(x, -limit, limit), x > 0 ? -1 : 1);
        before = bar.Position.X;
        Place(x);
    }

    void Place(float x)
    {
        bar.Position = bar.Position with { X = x };
        Show((int)MathF.Round(x / limitX * Scale));
    }

    void Show(int grams)
    {
        if (grams == shown) return;
        shown = grams;
        resultTxt.Text = RLM.TranslateInsert("unit_grams", $"{Math.Abs(grams)}");
    }

    IEnumerator<Wait> ResumeSoon()
    {
        yield return Wait.Seconds(PauseAfterMiss);
        ResumeMovement();
    }
}
