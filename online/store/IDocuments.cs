namespace Kestrum.Online;

/// <summary>Keeps texts for the player of a session, and for nobody else: whose they are is told by the session alone. Throws like <see cref="IAccounts"/>.</summary>
public interface IDocuments
{
    /// <summary>What a player has left behind is forgotten after a while, by the clock of who keeps it: a player's own may be wrong.</summary>
    const string Left = "Other garage";

    static readonly TimeSpan LeftIsKept = TimeSpan.FromDays(30);

    /// <summary>Null when there is none, which is not the same as one that cannot be had now.</summary>
    Task<Document?> Read(string session, string name, CancellationToken token);

    /// <summary>The version that counts, 0 when there is none.</summary>
    Task<long> GetVersion(string session, string name, CancellationToken token);

    /// <summary>Replaces all of it, unless somebody else has written since <paramref name="basedOn"/>. Returns the new version.</summary>
    Task<long> Write(string session, string name, IReadOnlyDictionary<string, string> fields, long basedOn, CancellationToken token);

    Task Delete(string session, string name, CancellationToken token);
}

public sealed record Document(long Version, DateTimeOffset Saved, Dictionary<string, string> Fields);
