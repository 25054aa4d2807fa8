/*
 * Signs the player in through the system's browser with OpenID Connect and returns the identity
 * token. Run opens a listener on a free local port, names that port as the redirect address and
 * leaves the protocol to OidcClient. OidcClient calls LoopbackBrowser, which shows the sign-in
 * page and then answers local connections one by one until one brings the provider's reply. That
 * reply goes back to OidcClient, which checks it and fetches the tokens. The listener lives as
 * long as Run.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Duende.IdentityModel.OidcClient;
using Duende.IdentityModel.OidcClient.Browser;

namespace Kestrum.Online;

/// <summary>Lets the player sign in where he has an account already: in his browser, which brings the answer back to this computer.</summary>
public static class BrowserSignIn
{
    /// <param name="open">Shows an address in the browser.</param>
    /// <param name="goodbye">What the browser says when the game has heard enough.</param>
    /// <returns>The identity token. Ends at once when it is called off, and nobody listens any more.</returns>
    public static async Task<string> Run(SignInProvider provider, Action<Uri> open, string goodbye, CancellationToken token)
    {
        var authority = new Uri(provider.Authority);
        // Checked before anything is opened or asked. The discovery policy below allows plain http
        // if the address has that scheme, so this is what decides which addresses may use it.
        if (!RemoteStore.IsSafe(authority)) throw new OnlineException(OnlineTrouble.ProviderRefused);
        // Port 0 lets the system pick a free one.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        // Must come before the options are built, since the port is known only once the listener
        // has started.
        listener.Start();
        var client = new OidcClient(new OidcClientOptions
        {
            Authority = provider.Authority,
            ClientId = provider.ClientId,
            RedirectUri = $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/",
            Scope = "openid email",
            LoadProfile = false,
            Browser = new LoopbackBrowser(listener, open, goodbye),
            Policy = { Discovery = { RequireHttps = authority.Scheme == Uri.UriSchemeHttps } },
        });
        try
        {
            // The token is given twice: LoginAsync hands it on, and WaitAsync returns at once even
            // where something inside is slow to notice it.
            LoginResult result = await client.LoginAsync(new LoginRequest(), token).WaitAsync(token).ConfigureAwait(false);
            // A login can end without an exception and still have failed, or bring no identity
            // token. Both count as refused.
            return !result.IsError && result.IdentityToken is { } proof ? proof : throw new OnlineException(OnlineTrouble.ProviderRefused);
        }
        catch (Exception trouble) when (trouble is HttpRequestException or InvalidOperationException)
        {
            // A provider that cannot be reached or described ends here, with the cause kept
            // inside. Cancellation is not caught and reaches the caller as it is.
            throw new OnlineException(OnlineTrouble.ProviderRefused, trouble);
        }
    }

    sealed class LoopbackBrowser(TcpListener listener, Action<Uri> open, string goodbye) : IBrowser
    {
        const int LongestLine = 16 * 1024;

        public async Task<BrowserResult> InvokeAsync(BrowserOptions options, CancellationToken token = default)
        {
            // The listener already runs, so even a very quick answer finds somebody there and
            // waits its turn.
            open(new Uri(options.StartUrl));
            while (true)
            {
                using TcpClient caller = await listener.AcceptTcpClientAsync(token).ConfigureAwait(false);
                // Null means the wrong caller, and the loop takes the next one. Only a reply or a
                // cancellation ends it.
                if (await Answer(caller, token).ConfigureAwait(false) is { } query) return new BrowserResult { ResultType = BrowserResultType.Success, Response = query };
            }
        }

        /// <summary>Null when it was something else, such as the browser asking for an icon, or a program that looks for open doors.</summary>
        async Task<string?> Answer(TcpClient caller, CancellationToken token)
        {
            try
            {
                using var patience = CancellationTokenSource.CreateLinkedTokenSource(token);
                // Connections are served one at a time, so one that stays silent would otherwise
                // keep the browser's answer waiting. The five seconds cover reading and writing
                // together.
                patience.CancelAfter(TimeSpan.FromSeconds(5));
                NetworkStream stream = caller.GetStream();
                var heard = new byte[LongestLine];
                int length = 0;
                // A line may arrive in several pieces, so reading goes on until a line end is
                // there, the buffer is full or the other side closes. The headers after the first
                // line are not needed.
                while (length < heard.Length && !heard.AsSpan(0, length).Contains((byte)'\n'))
                {
                    int more = await stream.ReadAsync(heard.AsMemory(length), patience.Token).ConfigureAwait(false);
                    if (more == 0) break;
                    length += more;
                }
                string[] words = Encoding.ASCII.GetString(heard, 0, length).Split('\n')[0].Split(' ');
                // "GET /?code=a&state=b HTTP/1.1" gives "?code=a&state=b", while "GET /favicon.ico
                // HTTP/1.1" gives null and a 404. Whether the state is the right one is for
                // OidcClient to check.
                string? query = words is ["GET", var path, ..] && path.StartsWith("/?", StringComparison.Ordinal) && path.Contains("state=", StringComparison.Ordinal) ? path[1..] : null;
                string page = query == null ? "" : $"<!doctype html><meta charset=utf-8><title>Kestrum</title><body style='font:2em sans-serif;margin:3em;background:#102426;color:#fff5dc'>{WebUtility.HtmlEncode(goodbye)}";
                // Turned into bytes first because Content-Length counts bytes, and a letter such
                // as é takes two.
                byte[] body = Encoding.UTF8.GetBytes(page);
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {(query == null ? "404 Not Found" : "200 OK")}\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n"), patience.Token).ConfigureAwait(false);
                await stream.WriteAsync(body, patience.Token).ConfigureAwait(false);
                return query;
            }
            catch (Exception trouble) when (trouble is IOException or SocketException || trouble is OperationCanceledException && !token.IsCancellationRequested)
            {
                // A broken connection or the five seconds running out costs only this caller. If
                // the player has called it off, the filter does not match and the cancellation
                // ends the loop.
                return null;
            }
        }
    }
}
