namespace Kestrum;

/// <summary>A panel that slides on and off the screen.</summary>
public sealed class SlideElement : CanvasComponent
{
    [Authored] float inTime;

    /// <summary>Without it, it leaves as slowly as it comes.</summary>
    [Authored] float? outTime;
    [Authored] Vector2 inPos;
    [Authored] Vector2 outPos;

    /// <summary>How far it swings beyond its place, in percent of the way. Without it, the panel settles as the ease says.</summary>
    [Authored] float overshoot = 12;
    [Authored] Ease ease = Ease.OutCubic;

    /// <summary>Slides also while the game stands still.</summary>
    [Authored] bool timeScaleIgnore = true;

    Routine? moving;
    Vector2? goal;

    internal float SecondsIn => inTime;
    internal float SecondsOut => outTime ?? inTime;

    public void GoIn()
    {
        Prepare();
        Run(outPos, inPos, SecondsIn, null, overshoot);
    }

    /// <summary>Switches itself off when it is out.</summary>
    public void GoOut()
    {
        if (Object.ActiveInTree) Run(inPos, outPos, SecondsOut, Off, overshoot);
    }

    public void GoInNoOvershoot()
    {
        Prepare();
        Run(outPos, inPos, SecondsIn, null);
    }

    /// <summary>Stays active when it is out.</summary>
    public void GoOutNoOvershoot(Action? callback)
    {
        Prepare();
        Run(inPos, outPos, SecondsOut, callback);
    }

    public void GoOutNoOvershootDontTurnOff()
    {
        if (Object.ActiveInTree) Run(inPos, outPos, SecondsOut, null);
    }

    public void SetInPos() => PutAt(inPos);
    public void SetOutPos() => PutAt(outPos);

    public void Stop()
    {
        moving?.Stop();
        goal = null;
    }

    public void Off() => Object.Active = false;
    public bool IsIn() => Vector2.DistanceSquared(Rect.Place, inPos) < 1e-10f;

    // Who goes elsewhere while it moves finds it there when he comes back.
    protected override void OnDisabled()
    {
        if (goal is { } place) Rect.Place = place;
        base.OnDisabled();
    }

    // What is switched on at its old place would be seen there for a moment.
    void Prepare()
    {
        Stop();
        Object.Active = true;
    }

    void PutAt(Vector2 place)
    {
        Stop();
        Rect.Place = place;
    }

    void Run(Vector2 from, Vector2 to, float seconds, Action? callback, float beyond = 0)
    {
        Stop();
        goal = to;
        moving = StartRoutine((beyond > 0, timeScaleIgnore) switch
        {
            (true, true) => AnimationCoroutines.SlidingRectWithOvershootUnscaledTime(Rect, from, to, seconds, callback, beyond),
            (true, false) => AnimationCoroutines.SlidingRectWithOvershoot(Rect, from, to, seconds, callback, beyond),
            (false, true) => AnimationCoroutines.SlidingRectUnscaledTime(Rect, from, to, seconds, callback, ease),
            _ => AnimationCoroutines.SlidingRect(Rect, from, to, seconds, callback, ease),
        });
    }
}
