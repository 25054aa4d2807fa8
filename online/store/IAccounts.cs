namespace Kestrum.Online;

/// <summary>
/// Knows who somebody is. Whatever cannot be done throws an <see cref="OnlineException"/> that says why, and answers may come
/// on any thread.
/// </summary>
public interface IAccounts
{
    /// <summary>Makes an account and signs in to it.</summary>
    Task<SignedIn> SignUp(string email, string password, CancellationToken token);

    Task<SignedIn> SignIn(string email, string password, CancellationToken token);

    /// <summary>Who else can say who somebody is; null when nobody can.</summary>
    Task<SignInProvider?> GetProvider(CancellationToken token);

    Task<SignedIn> SignInWith(string identityToken, CancellationToken token);

    /// <summary>The session is worth nothing afterwards.</summary>
    Task SignOut(string session, CancellationToken token);

    /// <summary>Whoever else knew the old one is out: every other session ends with it.</summary>
    Task ChangePassword(string session, string old, string fresh, CancellationToken token);

    /// <summary>For who has left himself signed in somewhere.</summary>
    Task SignOutOthers(string session, CancellationToken token);

    /// <summary>With every document, all or nothing.</summary>
    Task Delete(string session, CancellationToken token);
}

/// <param name="Session">Opens the player's documents: a secret, never to be written anywhere in the clear.</param>
/// <param name="Name">What the player knows the account by.</param>
/// <param name="IsFromProvider">The account itself lies elsewhere, and only what belongs to it is here.</param>
public sealed record SignedIn(string UserId, string Name, string Session, bool IsFromProvider = false)
{
    /// <summary>Without the session, in case somebody writes it to a log.</summary>
    public override string ToString() => UserId;
}

/// <summary>Where a browser lets the player sign in, and what the game is called there.</summary>
public sealed record SignInProvider(string Authority, string ClientId);
