namespace Kestrum;

/// <summary>One run of the game, from its start to its end. It outlives every scene, and knows what it was told at the start.</summary>
public abstract class GameRun : Component
{
    /// <summary>Where everything is saved.</summary>
    [NotAuthored] public SaveFolder Saves { get; set; } = SaveFolder.OfGame("Kestrum");

    /// <summary>Where accounts lie, instead of where the content says.</summary>
    [NotAuthored] public string? Server { get; set; }

    /// <summary>Sponsors come by themselves. Never while something is shown or measured.</summary>
    [NotAuthored] public bool HasAdBreaks { get; set; }

    /// <summary>Everything is set up, and the first scene has taken over.</summary>
    public bool IsDone { get; protected set; }

    /// <summary>Why it never will be.</summary>
    public Exception? Trouble { get; protected set; }

    /// <summary>Set with each new step of the start; whoever shows it takes it back.</summary>
    [NotAuthored] public bool LoadingStateUpdated { get; set; }
    public string CurrentInitStage { get; protected set; } = "";

    /// <summary>For a player who wants to tell what went wrong; null when there is none.</summary>
    public abstract string? LogPath { get; }

    /// <summary>Runs it after so many seconds of game time.</summary>
    public Routine DelayCall(Action? callback, float time) => StartRoutine(Delayed(callback, time));

    static IEnumerator<Wait> Delayed(Action? callback, float time)
    {
        yield return Wait.Seconds(time);
        callback?.Invoke();
    }
}
