namespace Kestrum.Platform;

/// <summary>Keeps what happened in play, for who wants to understand how the game is used. Nothing in it says who plays.</summary>
public interface IEventLog : IDisposable
{
    /// <param name="json">An object with the details.</param>
    void Report(string name, string json);
}
