/*
 * Forwards account and document calls as HTTP requests with JSON bodies. The public methods only
 * choose verb, path, session and body; Find sends the request, and Get adds that an answer must be
 * there. Find refuses an unsafe address before anything is sent and turns failures into an
 * OnlineException, asking WhyNot what a refusal means. One HttpClient serves all calls until
 * Dispose.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json;

namespace Kestrum.Online;

/// <summary>Accounts and documents on a server that somebody runs for several players.</summary>
public sealed class RemoteStore(Uri address, HttpMessageHandler? line = null) : IAccounts, IDocuments, IDisposable
{
    /// <summary>
    /// Covers the whole exchange, reading the answer included, because SendAsync returns only when
    /// the body is buffered.
    /// </summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    /// <summary>
    /// A longer answer makes HttpClient fail, which Find reports as CloudUnreadable.
    /// </summary>
    const int LargestAnswer = 64 * 1024 * 1024;

    /// <summary>
    /// Redirects are not followed, since they could lead to an address that IsSafe has not judged.
    /// A handler passed in brings its own settings.
    /// </summary>
    readonly HttpClient server = new(line ?? new SocketsHttpHandler { AllowAutoRedirect = false, ConnectTimeout = TimeSpan.FromSeconds(10) })
    {
        // Without the final slash the last part of the path would be replaced: base path "games"
        // and "accounts" would give "accounts" instead of "games/accounts".
        BaseAddress = address.AbsoluteUri.EndsWith('/') ? address : new Uri(address.AbsoluteUri + "/"),
        Timeout = Patience,
        MaxResponseContentBufferSize = LargestAnswer,
    };

    /// <summary>Passwords go only through a line that nobody can listen to, or that does not leave the house.</summary>
    public static bool IsSafe(Uri address) => address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && (address.IsLoopback || IPAddress.TryParse(address.Host.Trim('[', ']'), out IPAddress? ip) && IsAtHome(ip));

    public Task<SignedIn> SignUp(string email, string password, CancellationToken token) => Get<SignedIn>(HttpMethod.Post, Wire.Accounts, null, new Credentials(email, password), token);
    public Task<SignedIn> SignIn(string email, string password, CancellationToken token) => Get<SignedIn>(HttpMethod.Post, Wire.Sessions, null, new Credentials(email, password), token);
    public Task<SignInProvider?> GetProvider(CancellationToken token) => Find<SignInProvider>(HttpMethod.Get, Wire.Provider, null, null, token);
    public Task<SignedIn> SignInWith(string identityToken, CancellationToken token) => Get<SignedIn>(HttpMethod.Post, Wire.IdentityTokens, null, new ShownToken(identityToken), token);
    /// <summary>
    /// Find&lt;object&gt; serves calls without a result: an empty answer is a success here, where
    /// Get would throw.
    /// </summary>
    public Task SignOut(string session, CancellationToken token) => Find<object>(HttpMethod.Delete, Wire.Session, session, null, token);
    public Task ChangePassword(string session, string old, string fresh, CancellationToken token) => Find<object>(HttpMethod.Put, Wire.Password, session, new NewPassword(old, fresh), token);
    public Task SignOutOthers(string session, CancellationToken token) => Find<object>(HttpMethod.Delete, Wire.Sessions, session, null, token);
    public Task Delete(string session, CancellationToken token) => Find<object>(HttpMethod.Delete, Wire.Account, session, null, token);

    public Task<Document?> Read(string session, string name, CancellationToken token) => Find<Document>(HttpMethod.Get, PathOf(name), session, null, token);
    public Task<long> GetVersion(string session, string name, CancellationToken token) => Get<long>(HttpMethod.Get, $"{PathOf(name)}/version", session, null, token);

    /// <summary>
    /// The fields are copied before this returns. Find turns them into JSON on another thread, so
    /// the caller may change his own meanwhile.
    /// </summary>
    public Task<long> Write(string session, string name, IReadOnlyDictionary<string, string> fields, long basedOn, CancellationToken token) =>
        OnlineStore.IsTooLarge(fields) ? Task.FromException<long>(new OnlineException(OnlineTrouble.CloudFull)) : Get<long>(HttpMethod.Put, PathOf(name), session, new NewVersion(basedOn, new Dictionary<string, string>(fields)), token);

    public Task Delete(string session, string name, CancellationToken token) => Find<object>(HttpMethod.Delete, PathOf(name), session, null, token);

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Escaping keeps a name in one path segment: "Other garage" becomes "Other%20garage", and a
    /// slash cannot split it.
    /// </summary>
    static string PathOf(string document) => $"{Wire.Documents}/{Uri.EscapeDataString(document)}";

    public static bool IsAtHome(IPAddress ip)
    {
        // An IPv4 address wrapped in IPv6 has 16 bytes that begin with zeros, so the patterns
        // below would miss it.
        if (ip.IsIPv4MappedToIPv6) ip = ip.MapToIPv4();
        // The patterns see only leading bytes, and an IPv6 address may begin with 10 as well, so
        // the family is asked too. For 172 the second byte must be 16 to 31.
        return IPAddress.IsLoopback(ip) || ip.GetAddressBytes() switch
        {
            [10, ..] or [192, 168, ..] or [172, >= 16 and < 32, ..] or [169, 254, ..] => ip.AddressFamily == System.Net.Sockets.AddressFamily.InterNetwork,
            _ => ip.IsIPv6UniqueLocal || ip.IsIPv6LinkLocal,
        };
    }

    async Task<T> Get<T>(HttpMethod method, string path, string? session, object? body, CancellationToken token) =>
        await Find<T>(method, path, session, body, token).ConfigureAwait(false) ?? throw new OnlineException(OnlineTrouble.OperationFailed);

    /// <summary>Nothing when the server says that there is nothing. Whatever else comes back, or does not, has a name.</summary>
    async Task<T?> Find<T>(HttpMethod method, string path, string? session, object? body, CancellationToken token)
    {
        // Every request passes here, so neither password nor session leaves for an unsafe address.
        // Plain http to a host name other than the local machine is refused, even if it would
        // resolve to a home address.
        if (!IsSafe(address)) throw new OnlineException(OnlineTrouble.UnsafeLine);
        try
        {
            using var request = new HttpRequestMessage(method, path);
            if (session != null) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session);
            // Made beside the game: the texts of a whole garage are long.
            if (body != null) request.Content = await Task.Run(() => new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(body, Wire.Json)) { Headers = { ContentType = new("application/json") } }, token).ConfigureAwait(false);
            using HttpResponseMessage answer = await server.SendAsync(request, token).ConfigureAwait(false);
            // No content becomes null for a class and 0 for a long, which GetVersion's callers
            // read as no document.
            if (answer.StatusCode == HttpStatusCode.NoContent) return default;
            if (answer.StatusCode == HttpStatusCode.OK) return await answer.Content.ReadFromJsonAsync<T>(Wire.Json, token).ConfigureAwait(false);
            // None of the catches below takes an OnlineException, so the server's reason reaches
            // the caller unchanged.
            throw new OnlineException(await WhyNot(answer, token).ConfigureAwait(false));
        }
        catch (HttpRequestException trouble)
        {
            throw new OnlineException(trouble.HttpRequestError == HttpRequestError.ConfigurationLimitExceeded ? OnlineTrouble.CloudUnreadable : OnlineTrouble.Offline, trouble);
        }
        catch (Exception trouble) when (trouble is JsonException or NotSupportedException)
        {
            throw new OnlineException(OnlineTrouble.CloudUnreadable, trouble);
        }
        catch (OperationCanceledException trouble) when (!token.IsCancellationRequested)
        {
            // HttpClient reports its own timeout as a cancellation. Only the untouched token tells
            // it apart; a caller's own cancellation goes through as it is.
            throw new OnlineException(OnlineTrouble.TimedOut, trouble);
        }
    }

    static async Task<OnlineTrouble> WhyNot(HttpResponseMessage answer, CancellationToken token)
    {
        // Asked before the media type, because a refusal for size counts whatever its body looks
        // like.
        if (answer.StatusCode == HttpStatusCode.RequestEntityTooLarge) return OnlineTrouble.CloudFull;
        // Another program may answer there, such as the page of a hotel that wants to be paid first.
        if (answer.Content.Headers.ContentType?.MediaType != "application/json") return OnlineTrouble.NoService;
        Refusal? refusal = await answer.Content.ReadFromJsonAsync<Refusal>(Wire.Json, token).ConfigureAwait(false);
        // A number this enum lacks, such as 1013, still parses; it becomes OperationFailed so that
        // callers meet only named troubles.
        return refusal != null && Enum.IsDefined(refusal.Trouble) ? refusal.Trouble : OnlineTrouble.OperationFailed;
    }
}
