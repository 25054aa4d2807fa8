namespace Kestrum.Platform;

/// <summary>
/// Where the processor draws, the thread of the game has most to do of all. This one lends a hand with what needs no card, a piece of work at a time.
/// What a piece looks at must stay as it is from <see cref="Begin"/> to <see cref="End"/>.
/// </summary>
sealed class Assistant : IDisposable
{
    enum State
    {
        Rests,
        IsCalled,
        Works,
        IsLeaving,
    }

    readonly AutoResetEvent calls = new(false);
    Action? work;
    volatile State state;

    public Assistant() => new Thread(Serve) { IsBackground = true, Name = "assistant" }.Start();

    /// <summary>Whoever asks would have to wait.</summary>
    public bool IsBusy => state != State.Rests;

    public void Begin(Action work)
    {
        this.work = work;
        state = State.IsCalled;
        calls.Set();
    }

    /// <summary>Waits until it is done. False when it had not even begun: then it never will.</summary>
    public bool End()
    {
        if (Interlocked.CompareExchange(ref state, State.Rests, State.IsCalled) == State.IsCalled) return false;
        // To fall asleep and wake up would take longer.
        for (var wait = new SpinWait(); state == State.Works;) wait.SpinOnce(sleep1Threshold: -1);
        return true;
    }

    public void Dispose()
    {
        state = State.IsLeaving;
        calls.Set();
    }

    void Serve()
    {
        while (calls.WaitOne() && state != State.IsLeaving)
        {
            // Whoever called may have gone on without it.
            if (Interlocked.CompareExchange(ref state, State.Works, State.IsCalled) != State.IsCalled) continue;
            work!();
            state = State.Rests;
        }
    }
}
