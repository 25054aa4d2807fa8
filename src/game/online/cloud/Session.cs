using System.Text.Json.Serialization;
using Kestrum.Online;

namespace Kestrum;

/// <summary>Who is signed in on this computer.</summary>
/// <param name="Server">Only there the session is shown.</param>
/// <param name="Version">Of the garage there that this one goes on from. Null while the player has not decided which of the two counts: until then nothing is written.</param>
/// <param name="Sent">What may have arrived although nobody said so.</param>
/// <param name="Saved">When this garage last arrived there; before that, when the player signed in.</param>
/// <param name="Stopped">Why nothing has arrived since.</param>
public sealed record Session(string Server, SignedIn Who, long? Version, string[] Sent, DateTime? Saved = null, OnlineTrouble? Stopped = null)
{
    /// <summary>The server knows him no longer. He did not sign out, so he should hear of it.</summary>
    [JsonIgnore] public bool IsOver => Who.Session == "";

    public override string ToString() => Who.UserId;
}
