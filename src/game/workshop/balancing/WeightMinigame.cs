namespace Kestrum;

/// <summary>The wheel rolls to and fro with a weight on its rim; whoever stops that at the top has balanced it. How it looks, <see cref="RollingWheel"/> knows.</summary>
public sealed class WeightMinigame : Component, IEveryFrame
{
    public const float PauseAfterMiss = 0.69f;
    const int Scale = 69;

    /// <summary>Shares of the speed. Nobody shall stand there all evening: each miss makes it easier, and what nearly hits counts more and more.</summary>
    const float SlowerByMiss = 0.82f, Slowest = 0.45f;

    /// <summary>Shares of the way to each side. Practiced hands hang a wheel up so that little is missing.</summary>
    const float CloserByWheel = 0.72f, Closest = 0.4f;

    const float Pop = 0.25f, PopSeconds = 0.25f;

    /// <summary>Where pictures come seldom the weight is slower, so that as many of them show it in the green.</summary>
    const float LongestPicture = 1f / 30;

    public Label resultTxt = null!;
    public LocalizedTextPrinter isBalancedPrinter = null!;
    public Image stateImg = null!;
    public Sprite successprite = null!, failureSprite = null!;

    /// <summary>Along the rim: a second, to each side, around the top, and of the weight. Whatever of that touches the green counts.</summary>
    public float speed = 660, limit = 496, checkRadius = 52, halfWeight = 10;
    public Color won = Color.White, missed = Color.White, neutral = Color.White;

    int direction = 1, shown = int.MaxValue;
    float pace = 1, swing = 1, before;
    Routine? resuming;

    [NotAuthored] public bool IsMoving { get; private set; }
    [NotAuthored] public bool isWon { get; private set; }

    /// <summary>Where the weight is, from the top.</summary>
    [NotAuthored] public float At { get; set; }

    /// <summary>Where he stopped it in vain the last time.</summary>
    [NotAuthored] public float? LastMiss { get; private set; }

    /// <summary>How far the green reaches to each side, and the weight rolls at most.</summary>
    [NotAuthored] public float Green { get; private set; }
    public float Furthest => limit * swing;

    /// <summary>He has stopped it; true in the green.</summary>
    [NotAuthored] public Action<bool>? Stopped;

    public bool IsInZone() => Touches(At);

    bool Touches(float at) => MathF.Abs(at) <= Green + halfWeight;

    /// <summary>For the next wheel of somebody who has balanced so many.</summary>
    public void Prepare(int wheelsBefore)
    {
        Rest();
        ClearResults();
        (isWon, LastMiss, Green) = (false, null, checkRadius);
        swing = MathF.Max(MathF.Pow(CloserByWheel, wheelsBefore), Closest);
    }

    /// <summary>Each press is answered: before the wheel rolls it starts that, and while it rests after a miss it is told again.</summary>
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
        float inside = Green - halfWeight;
        if (wasMoving && IsInZone()) Place(Math.Clamp(At, -inside, inside));
        SetStatus(wasMoving && IsInZone());
        stateImg.Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
        LastMiss = isWon ? null : At;
        if (!wasMoving) return;
        Stopped?.Invoke(isWon);
        pace = isWon ? 1 : MathF.Max(pace * SlowerByMiss, Slowest);
        if (!isWon) resuming = StartRoutine(ResumeSoon());
    }

    public void ResumeMovement()
    {
        if (IsMoving || isWon) return;
        ClearResults();
        Green = checkRadius * (2 - pace);
        before = At;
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
        float to = At + direction * speed * pace * MathF.Sqrt(swing) * MathF.Min(seconds, LongestPicture);
        if (MathF.Abs(to) >= Furthest) (to, direction) = (Math.Clamp(to, -Furthest, Furthest), to > 0 ? -1 : 1);
        before = At;
        Place(to);
    }

    void Place(float at)
    {
        At = at;
        Show((int)MathF.Round(at / limit * Scale));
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
