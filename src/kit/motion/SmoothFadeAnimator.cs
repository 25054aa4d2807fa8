/*
 * Fades and moves cells with tasks that advance frame by frame and watch a token from one shared
 * source. Orders for all cells, except TurnOnAll, renew that source first, which ends older fades;
 * orders for a single cell keep it and so run beside them. AddFadeIn and AddFadeOut collect the
 * tasks, and each task ends up in Change, which hands a growing share to a setter. The source must
 * exist before either of them is called.
 */
namespace Kestrum;

/// <summary>Fades pieces of a screen in one after another, or out together. Each new order stops the one before.</summary>
public sealed class SmoothFadeAnimator : Component, IChecked
{
    public bool setFadeOutOnStart, hideOnAfterFadeOut, hideParentAfterFade;

    /// <summary>From one piece to the next.</summary>
    public float nextDelay;
    /// <summary>
    /// In seconds at even pace. With 0, Change skips its loop and shows the end at once.
    /// </summary>
    public float fadeInDuration, fadeOutDuration, moveInDuration, moveOutDuration;
    public Curve curve = SpeedCurve.Even, movementCurve = SpeedCurve.Even;

    /// <summary>Without a list, all cells below it.</summary>
    [Authored] List<FadeAnimCell>? cells;

    /// <summary>
    /// Refilled by each order. Task.WhenAll copies the list, so clearing it does not disturb who
    /// waits for an earlier order.
    /// </summary>
    readonly List<Task> tasks = new(10);
    CancellationTokenSource? source;

    protected override void OnCreated()
    {
        // Spares the cells the search upwards, and also binds listed cells that do not lie below
        // this object.
        foreach (FadeAnimCell cell in Cells()) cell.animator = this;
    }

    protected override void OnStarted()
    {
        if (setFadeOutOnStart) SetAllFadeOut();
    }

    protected override void OnDisabled()
    {
        // Fades under way stop where they are; their cells do not jump to the end.
        MakeNewToken();
        tasks.Clear();
    }

    /// <summary>Stops whatever is fading.</summary>
    public void MakeNewToken()
    {
        // Running fades hold the old token, which stays cancelled after its source is disposed.
        // Later fades take theirs from the new one.
        source?.Cancel();
        source?.Dispose();
        source = new CancellationTokenSource();
    }

    public void SetAllFadeOut()
    {
        // Comes first, so that no running fade overwrites what is set here.
        MakeNewToken();
        foreach (FadeAnimCell cell in Cells()) Put(cell, alpha: 0, cell.outPosition);
    }

    public void SetAllFadeIn()
    {
        MakeNewToken();
        foreach (FadeAnimCell cell in Cells()) Put(cell, alpha: 1, cell.inPosition);
    }

    public void ResetAndDisableAll()
    {
        SetAllFadeOut();
        foreach (FadeAnimCell cell in Cells()) cell.Object.Active = false;
    }

    public void TurnOnAll()
    {
        foreach (FadeAnimCell cell in Cells()) cell.Object.Active = true;
    }

    public Task FadeInAll()
    {
        MakeNewToken();
        tasks.Clear();
        float delay = 0;
        foreach (FadeAnimCell cell in Cells())
        {
            // A cell that is off takes no turn: with nextDelay 0.1 and the second of three cells
            // off, the others start at 0 and 0.1.
            if (!cell.Object.Active) continue;
            // Change shows nothing before its delay is over, so a waiting cell needs its starting
            // look now.
            Put(cell, alpha: 0, cell.outPosition);
            AddFadeIn(cell, delay);
            delay += nextDelay;
        }
        return Task.WhenAll(tasks);
    }

    public async Task FadeOutAll()
    {
        MakeNewToken();
        // Kept here because the field may hold a newer source once the wait is over.
        CancellationToken token = source!.Token;
        tasks.Clear();
        foreach (FadeAnimCell cell in Cells())
        {
            if (!cell.Object.Active) continue;
            Put(cell, alpha: 1, cell.inPosition);
            AddFadeOut(cell, 0);
        }
        await Task.WhenAll(tasks);
        // A newer order has cancelled this token, and then the object must stay on for it.
        if (hideParentAfterFade && !token.IsCancellationRequested) Object.Active = false;
    }

    /// <summary>Joins what is fading already.</summary>
    public Task FadeInCell(FadeAnimCell cell, float delay)
    {
        // Only when there is none yet; renewing it would stop the other cells.
        if (source == null) MakeNewToken();
        // The returned task then waits for this cell alone.
        tasks.Clear();
        AddFadeIn(cell, delay);
        return Task.WhenAll(tasks);
    }

    public Task FadeOutCell(FadeAnimCell cell, float delay)
    {
        if (source == null) MakeNewToken();
        tasks.Clear();
        AddFadeOut(cell, delay);
        return Task.WhenAll(tasks);
    }

    /// <summary>For a fade that nobody waits for.</summary>
    internal void Start(Task fade) => Stage.Tasks.Forget(fade);

    void IChecked.Check(Complaints complaints)
    {
        SpeedCurve.Check(complaints, nameof(curve), curve);
        SpeedCurve.Check(complaints, nameof(movementCurve), movementCurve);
    }

    static void Put(FadeAnimCell cell, float alpha, Vector2 place)
    {
        cell.group.Alpha = alpha;
        if (cell.doMove) cell.Rect.Place = place;
    }

    void AddFadeIn(FadeAnimCell cell, float delay)
    {
        tasks.Add(Fade(cell, 0, 1, delay, fadeInDuration, source!.Token));
        // A task of its own, so fade and move may last differently long.
        if (cell.doMove) tasks.Add(Move(cell.Rect, cell.outPosition, cell.inPosition, delay, moveInDuration, source.Token));
    }

    void AddFadeOut(FadeAnimCell cell, float delay)
    {
        tasks.Add(Fade(cell, 1, 0, delay, fadeOutDuration, source!.Token));
        // Sets out from the present place, so a cell caught halfway does not jump. After
        // FadeOutAll that is inPosition, where Put has just set it.
        if (cell.doMove) tasks.Add(Move(cell.Rect, cell.Rect.Place, cell.outPosition, delay, moveOutDuration, source.Token));
    }

    async Task Fade(FadeAnimCell cell, float from, float to, float delay, float seconds, CancellationToken token)
    {
        await Change(share => cell.group.Alpha = float.Lerp(from, to, share), delay, seconds, curve, token);
        // The exact comparison holds because callers pass a plain 0 or 1. A cancelled fade does
        // not hide its cell.
        if (to == 0 && hideOnAfterFadeOut && !token.IsCancellationRequested) cell.Object.Active = false;
    }

    Task Move(Rect rect, Vector2 from, Vector2 to, float delay, float seconds, CancellationToken token) =>
        Change(share => rect.Place = Vector2.Lerp(from, to, share), delay, seconds, movementCurve, token);

    async Task Change(Action<float> show, float delay, float seconds, Curve speed, CancellationToken token)
    {
        Stage stage = Stage;
        // Seconds to whole milliseconds: 0.25 gives 250.
        if (delay > 0) await stage.Tasks.Delay((int)(delay * 1000), token);
        for (float elapsed = 0; elapsed < seconds && !token.IsCancellationRequested;)
        {
            show(elapsed / seconds);
            float pace = speed.Evaluate(elapsed / seconds);
            await stage.Tasks.NextFrame();
            // The curve scales time, not the value: at a steady pace of 0.5, a move of 1 second
            // takes 2.
            elapsed += stage.Clock.FrameSeconds * pace;
        }
        // The loop leaves before it shows a share of 1, so the exact end is set here.
        if (!token.IsCancellationRequested) show(1);
    }

    List<FadeAnimCell> Cells()
    {
        // The search runs once; cells put below it afterwards are not found.
        if (cells != null) return cells;
        cells = [];
        Object.GetInTree(cells, includeInactive: true);
        return cells;
    }
}
