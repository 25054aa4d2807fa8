namespace Kestrum.Online;

/// <summary>Tells a true identity token from any other.</summary>
public interface IIdentityProof
{
    SignInProvider Provider { get; }

    /// <summary>Throws an <see cref="OnlineException"/> when it was changed, is too old, or was made for somebody else.</summary>
    Task<Identity> Check(string identityToken, CancellationToken token);
}

/// <param name="IsOurs">The subject is the id of an account here.</param>
public sealed record Identity(string Subject, string Name, bool IsOurs);
