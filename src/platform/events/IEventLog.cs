namespace Kestrum.Platform;

/// <summary>Keeps what happened in play, for who wants to understand how the game is used. Nothing in it says who plays.</summary>
public interface IEventLog : IDisposable
{
    /// <summary>The task ends when it is written down; it fails when that was not possible.</summary>
    Task Report(string name, Dictionary<string, object> details);
}
