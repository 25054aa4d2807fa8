namespace Kestrum;

/// <summary>A bar sweeps to and fro on the balancer's screen; whoever stops it in the middle has balanced the wheel.</summary>
public sealed class BarMinigame : Component, IEveryFrame
{
    const float PauseAfterMiss = 0.69f;
    const int Scale = 69;

    /// <summary>Shares of the speed. Nobody shall stand there all evening: each miss makes it easier, and what nearly hits counts more and more.</summary>
    const float SlowerByMiss = 0.82f, Slowest = 0.45f;

    public Rect bar = null!;
    public Label resultTxt = null!;
    public LocalizedTextPrinter isBalancedPrinter = null!;
    public Image stateImg = null!;
    public Sprite successprite = null!, failureSprite = null!;

    /// <summary>Units of the screen: a second, to each side, and around the middle.</summary>
    public float speed = 520, limitX = 250, checkRadius = 34;
    public Color won = Color.White, missed = Color.White, neutral = Color.White;

    int direction = 1, shown = int.MaxValue;
    float pace = 1;
    Routine? resuming;

    [NotAuthored] public bool IsMoving { get; private set; }
    [NotAuthored] public bool isWon { get; private set; }
    [NotAuthored] public Action? WinCallback;

    public bool IsInZone() => MathF.Abs(bar.Position.X) <= checkRadius * (2 - pace);

    /// <summary>A press before the bar moves, or while it rests after a miss, does not count.</summary>
    public void OnTryBtnPressed()
    {
        if (!IsMoving) return;
        IsMoving = false;
        SetStatus(IsInZone());
        pace = isWon ? 1 : MathF.Max(pace * SlowerByMiss, Slowest);
        if (isWon) WinCallback?.Invoke();
        else resuming = StartRoutine(ResumeSoon());
    }

    public void ResumeMovement()
    {
        ClearResults();
        (isWon, IsMoving) = (false, true);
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
        if (!IsMoving) return;
        if (Stage.Input.WasPressed(Key.E) || Stage.Input.WasPressed(Key.Space))
        {
            OnTryBtnPressed();
            return;
        }
        float x = bar.Position.X + direction * speed * pace * seconds;
        if (MathF.Abs(x) >= limitX) (x, direction) = (Math.Clamp(x, -limitX, limitX), x > 0 ? -1 : 1);
        bar.Position = bar.Position with { X = x };
        Show((int)MathF.Round(x / limitX * Scale));
    }

    void Show(int grams)
    {
        if (grams == shown) return;
        shown = grams;
        resultTxt.Text = grams.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }

    IEnumerator<Wait> ResumeSoon()
    {
        yield return Wait.Seconds(PauseAfterMiss);
        ResumeMovement();
    }
}
