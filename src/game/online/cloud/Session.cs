using Kestrum.Online;

namespace Kestrum;

/// <summary>Who is signed in on this computer.</summary>
/// <param name="Server">Only there the session is shown.</param>
/// <param name="Version">Of the garage there that this one goes on from. Null while the player has not decided which of the two counts: until then nothing is written.</param>
/// <param name="Sent">What may have arrived although nobody said so.</param>
public sealed record Session(string Server, SignedIn Who, long? Version, string[] Sent)
{
    public override string ToString() => Who.UserId;
}
