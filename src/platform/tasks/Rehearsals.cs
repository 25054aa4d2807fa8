namespace Kestrum.Platform;

/// <summary>
/// What runs beside the game, without effect, only so that its code is quick by the time somebody needs it. It waits until the
/// player has arrived somewhere and looked round, because until then he waits for each processor.
/// </summary>
public static class Rehearsals
{
    const int MillisecondsToLookRound = 5000;

    static readonly TaskCompletionSource arrival = new(TaskCreationOptions.RunContinuationsAsynchronously);
    static readonly Task quiet = arrival.Task.ContinueWith(static _ => Task.Delay(MillisecondsToLookRound), TaskScheduler.Default).Unwrap();

    /// <summary>As a task, because trouble in a rehearsal must not end the game.</summary>
    public static void Add(Action rehearse) => quiet.ContinueWith(_ => rehearse(), CancellationToken.None, TaskContinuationOptions.LongRunning, TaskScheduler.Default);

    public static void Begin() => arrival.TrySetResult();
}
