/*
 * Runs the inherited contract through RemoteStore over HTTP, against a server process that the
 * tests of the class share, so they sign up new players instead of counting on an empty store. The
 * further tests cover broken lines, requests made by hand, proxies, signing in by browser and the
 * choice of addresses. For broken lines BadLine is put inside a second RemoteStore, while the
 * ordinary store looks up what the server really holds. Tests that need other settings start
 * servers of their own.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using Kestrum.Online;

namespace Kestrum.Tests;

public sealed class RemoteStoreTests(OnlineServer server) : StoreContract, IClassFixture<OnlineServer>, IDisposable
{
    readonly RemoteStore store = new(server.Address);

    protected override IAccounts Accounts => store;
    protected override IDocuments Documents => store;

    public void Dispose() => store.Dispose();

    /// <summary>
    /// The name of the trouble depends on what comes back: nothing is Offline, a page that is not
    /// the server's is NoService, and an answer with status 200 that is broken or far too long is
    /// CloudUnreadable.
    /// </summary>
    [Theory]
    [InlineData(LineFault.CutBefore, OnlineTrouble.Offline)]
    [InlineData(LineFault.CutAfter, OnlineTrouble.Offline)]
    [InlineData(LineFault.Hotel, OnlineTrouble.NoService)]
    [InlineData(LineFault.Garbage, OnlineTrouble.CloudUnreadable)]
    [InlineData(LineFault.Endless, OnlineTrouble.CloudUnreadable)]
    public async Task ABadLineHasANameAndCostsNothing(LineFault fault, OnlineTrouble why)
    {
        SignedIn player = await SignUp();
        long version = await Documents.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = "before" }, 0, default);
        using var bad = new RemoteStore(server.Address, new BadLine(fault));

        await Refused(why, () => bad.Read(player.Session, Garage, default));
        // With CutBefore and Hotel the request never leaves BadLine, so "before" stays. With the
        // other three the server has already written "after" when the caller is told of trouble.
        await Refused(why, () => bad.Write(player.Session, Garage, new Dictionary<string, string> { ["text"] = "after" }, version, default));
        await Refused(why, () => bad.SignIn(player.Name, Password, default));

        // It is whole, the one or the other.
        Assert.Equal(fault is LineFault.CutBefore or LineFault.Hotel ? "before" : "after", (await Documents.Read(player.Session, Garage, default))!.Fields["text"]);
    }

    [Fact]
    public async Task WhoCallsItOffWaitsNoLonger()
    {
        using var slow = new RemoteStore(server.Address, new BadLine(LineFault.Late));
        using var calledOff = new CancellationTokenSource(100);
        var clock = Stopwatch.StartNew();
        // Calling off comes out as a cancellation and not as an OnlineException, so callers have
        // to expect both.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => slow.SignIn("ann@example.org", Password, calledOff.Token));
        // Well under the store's own time limit, which shows that the token ended the wait and not
        // Patience.
        Assert.True(clock.Elapsed < RemoteStore.Patience / 2);
    }

    /// <summary>
    /// The rows are missing or malformed bodies, odd document names, a made-up token and code, and
    /// a foreign redirect address, all sent with a session that does not exist. They must end in a
    /// status from 400 to 499: a 500 would mean that bad input got as far as an unhandled error.
    /// </summary>
    [Theory]
    [InlineData("GET", "documents/Cloud%20save", "")]
    [InlineData("PUT", "documents/Cloud%20save", "{")]
    [InlineData("PUT", "documents/Cloud%20save", "null")]
    [InlineData("PUT", "documents/Cloud%20save", """{"basedOn":0,"fields":{"text":null}}""")]
    [InlineData("PUT", "documents/Cloud%20save", """{"basedOn":"x","fields":[]}""")]
    [InlineData("GET", "documents/..%2F..%2Fplayers.db", "")]
    [InlineData("GET", "documents/%00", "")]
    [InlineData("POST", "sessions", """{"email":null}""")]
    [InlineData("POST", "sessions", "[]")]
    [InlineData("POST", "identity-tokens", """{"identityToken":"eyJhbGciOiJub25lIn0.eyJzdWIiOiIxIiwiYXVkIjoia2VzdHJ1bSJ9."}""")]
    [InlineData("POST", "provider/token", "grant_type=authorization_code&client_id=kestrum&code=x")]
    [InlineData("GET", "provider/sign-in?client_id=kestrum&response_type=code&redirect_uri=http://evil.example/&scope=openid&code_challenge=x&code_challenge_method=S256", "")]
    [InlineData("DELETE", "account", "")]
    public async Task AStrangerLearnsNothing(string method, string path, string body)
    {
        // Redirects are not followed, since the status of the page behind one would hide that the
        // server had sent the browser on to a foreign address.
        using var client = new HttpClient(new SocketsHttpHandler { AllowAutoRedirect = false });
        using var request = new HttpRequestMessage(new HttpMethod(method), new Uri(server.Address, path));
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", "somebody");
        // Bodies that start with "grant" are form posts and the others JSON. An empty one is not
        // sent at all, so those requests have no content type.
        if (body != "") request.Content = new StringContent(body, Encoding.UTF8, body.StartsWith("grant", StringComparison.Ordinal) ? "application/x-www-form-urlencoded" : "application/json");
        using HttpResponseMessage answer = await client.SendAsync(request);
        string said = await answer.Content.ReadAsStringAsync();
        Assert.InRange((int)answer.StatusCode, 400, 499);
        // Looks for traces of the inside: lines of a stack trace, exception names, source files
        // and the database.
        Assert.DoesNotMatch(@"   at |Exception|\.cs|sqlite|players\.db", said);
    }

    [Fact]
    public async Task BehindAProxyPlayersSignInByHttps()
    {
        using var client = new HttpClient();
        // The request itself comes by http from this machine, whose header is believed, so the
        // server must write its own addresses with https.
        client.DefaultRequestHeaders.Add("X-Forwarded-Proto", "https");
        Assert.Contains("https://127.0.0.1", await client.GetStringAsync(new Uri(server.Address, "provider")));
    }

    [Fact]
    public async Task WhoComesFromElsewhereNeedsHttps()
    {
        using var client = new HttpClient();
        // The header makes the request count as one from outside, and as nothing says that it came
        // by https, it is forbidden.
        client.DefaultRequestHeaders.Add("X-Forwarded-For", "203.0.113.9");
        Assert.Equal(HttpStatusCode.Forbidden, (await client.GetAsync(new Uri(server.Address, "provider"))).StatusCode);
    }

    [Fact]
    public async Task OnlyAProxyThatTheOwnerNamedIsBelieved()
    {
        // The server hears this machine by an address that it does not know as its own proxy.
        if (Dns.GetHostAddresses(Dns.GetHostName()).FirstOrDefault(static ip => ip.AddressFamily == System.Net.Sockets.AddressFamily.InterNetwork && !IPAddress.IsLoopback(ip)) is not { } own) return;
        // The request arrives from the machine's own network address. Named with --proxy, its
        // header is believed and the page speaks of https; not named, the header is ignored.
        foreach (bool isNamed in new[] { true, false })
        {
            using var other = new OnlineServer(["--urls", $"http://{own}:0", .. isNamed ? new[] { "--proxy", $"{own}" } : []]);
            using var client = new HttpClient();
            client.DefaultRequestHeaders.Add("X-Forwarded-Proto", "https");
            using HttpResponseMessage answer = await client.GetAsync(new Uri(other.Address, "provider"));
            Assert.Equal(isNamed, (await answer.Content.ReadAsStringAsync()).Contains("https://"));
        }
    }

    [Fact]
    public async Task ADocumentThatIsNoJsonIsRefusedWithoutANoise()
    {
        // The session is a valid one, so the refusal can only come from the content type.
        SignedIn player = await SignUp();
        using var client = new HttpClient();
        client.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", player.Session);
        Assert.Equal(HttpStatusCode.UnsupportedMediaType, (await client.PutAsync(new Uri(server.Address, "documents/x"), new StringContent("a garage", Encoding.UTF8, "text/plain"))).StatusCode);
    }

    [Fact]
    public async Task TheBrowserSaysWhoThePlayerIs()
    {
        SignedIn player = await SignUp();
        SignInProvider provider = (await store.GetProvider(default))!;
        Task? filledIn = null;
        // The callback only starts FillIn, because Run has to be free to receive the browser's
        // return meanwhile. The task is awaited afterwards, or a failed assertion in it would go
        // unnoticed.
        string proof = await BrowserSignIn.Run(provider, page => filledIn = FillIn(page), "You can close this page.", default);
        await filledIn!;

        SignedIn again = await store.SignInWith(proof, default);
        Assert.Equal(player.UserId, again.UserId);
        Assert.Null(await Documents.Read(again.Session, Garage, default));
        string[] parts = proof.Split('.');
        // A token is header, payload and signature with dots between them. Here the payload is
        // exchanged and the old signature kept, which no longer fits. The replacements turn Base64
        // into the form used in tokens: no padding, and - and _ for + and /.
        string changed = $"{parts[0]}.{Convert.ToBase64String(Encoding.UTF8.GetBytes($$"""{"sub":"{{player.UserId}}","aud":"kestrum","exp":99999999999,"iat":{{DateTimeOffset.UtcNow.ToUnixTimeSeconds()}}}""")).TrimEnd('=').Replace('+', '-').Replace('/', '_')}.{parts[2]}";
        await Refused(OnlineTrouble.ProviderRefused, () => store.SignInWith(changed, default));
        Assert.DoesNotContain(new[] { Password, player.Session, again.Session, proof }, server.Said.Contains);

        async Task FillIn(Uri page)
        {
            // The second attempt uses the same page address, so a wrong password must not use up
            // the sign-in.
            Assert.Contains("Wrong password", await StandInBrowser.SignIn(page, player.Name, "wrong"));
            Assert.Contains("You can close this page.", await StandInBrowser.SignIn(page, player.Name, Password));
        }
    }

    [Fact]
    public async Task SomebodyElseMaySayWhoThePlayerIs()
    {
        SignedIn player = await SignUp();
        // This server leaves signing in to the first one, which acts as its provider.
        using var other = new OnlineServer("--provider", server.Address.AbsoluteUri, "--client", "kestrum");
        using var there = new RemoteStore(other.Address);
        SignInProvider provider = (await there.GetProvider(default))!;
        Assert.Equal(server.Address.AbsoluteUri, provider.Authority);

        string proof = await BrowserSignIn.Run(provider, page => _ = StandInBrowser.SignIn(page, player.Name, Password), "", default);
        // The same proof twice must lead to one account and not two. Its id is this server's own
        // and differs from the one the player has at the provider.
        SignedIn first = await there.SignInWith(proof, default), again = await there.SignInWith(proof, default);
        Assert.True(first.IsFromProvider && first.UserId == again.UserId && first.UserId != player.UserId);

        // A token that was made for another program opens nothing, nor does one of another provider.
        using var stranger = new OnlineServer("--provider", server.Address.AbsoluteUri, "--client", "another game");
        using var strange = new RemoteStore(stranger.Address);
        await Refused(OnlineTrouble.ProviderRefused, () => strange.SignInWith(proof, default));
        // Started without --provider, this server does not accept the first one's tokens, although
        // both run the same program.
        using var own = new OnlineServer();
        using var third = new RemoteStore(own.Address);
        await Refused(OnlineTrouble.ProviderRefused, () => third.SignInWith(proof, default));
    }

    [Fact]
    public async Task WhoCallsOffTheBrowserIsNotListenedTo()
    {
        Uri? back = null;
        using var calledOff = new CancellationTokenSource();
        Task<string> signIn = BrowserSignIn.Run((await store.GetProvider(default))!, page =>
        {
            // The address where the game listens for the browser is taken from the page's query,
            // so that it can be tried after the calling off.
            back = new Uri(System.Web.HttpUtility.ParseQueryString(page.Query)["redirect_uri"]!);
            calledOff.Cancel();
        }, "", calledOff.Token);
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => signIn);
        using var browser = new HttpClient();
        // A failed connection shows that the listener was closed and not merely ignored.
        await Assert.ThrowsAsync<HttpRequestException>(() => browser.GetAsync(back));
    }

    /// <summary>
    /// With https any of these hosts will do; plain http is allowed only to this machine or a
    /// private network address. A host name other than localhost does not count as private, and
    /// other schemes are refused even for localhost.
    /// </summary>
    [Theory]
    [InlineData("https://garage.example", true)]
    [InlineData("http://garage.example", false)]
    [InlineData("http://localhost:5080", true)]
    [InlineData("http://192.168.1.5:5080", true)]
    [InlineData("http://8.8.8.8", false)]
    [InlineData("http://[::1]:5080", true)]
    [InlineData("http://[2001:db8::1]", false)]
    [InlineData("ftp://localhost", false)]
    public void PasswordsTravelOnlyWhereNobodyListens(string address, bool isSafe) => Assert.Equal(isSafe, RemoteStore.IsSafe(new Uri(address)));

    [Fact]
    public async Task NobodySignsInWhereOthersListen()
    {
        using var open = new RemoteStore(new Uri("http://garage.example"));
        // The constructor takes such an address without complaint; the refusal comes with the call
        // that would send the password.
        Assert.Equal(OnlineTrouble.UnsafeLine, (await Assert.ThrowsAsync<OnlineException>(() => open.SignIn("ann@example.org", "four horses", default))).Trouble);
    }
}

/// <summary>
/// CutBefore, Late and Hotel strike before the server hears anything; CutAfter, Garbage and Endless
/// only after it has done the work.
/// </summary>
public enum LineFault { CutBefore, CutAfter, Late, Hotel, Garbage, Endless }

/// <summary>Stands between game and server, and does what lines do.</summary>
sealed class BadLine(LineFault fault) : DelegatingHandler(new SocketsHttpHandler())
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
    {
        if (fault == LineFault.CutBefore) throw new HttpRequestException("the line is dead");
        if (fault == LineFault.Late) await Task.Delay(Timeout.Infinite, token);
        if (fault == LineFault.Hotel) return new HttpResponseMessage(HttpStatusCode.Found) { Content = new StringContent("<h1>Welcome to Hotel Waterfront</h1>", Encoding.UTF8, "text/html") };
        (await base.SendAsync(request, token)).Dispose();
        // The server has acted by now and its true answer is thrown away. CutAfter has no arm of
        // its own and ends in the last one.
        return fault switch
        {
            LineFault.Garbage => new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent("""{"version": 1, "fields": [[[""", Encoding.UTF8, "application/json") },
            LineFault.Endless => new HttpResponseMessage(HttpStatusCode.OK) { Content = new ByteArrayContent(new byte[65 * 1024 * 1024]) },
            _ => throw new HttpRequestException("the line was cut"),
        };
    }
}
