/*
 * Maps the HTTP addresses of the store to calls on OnlineStore. Each handler takes the session
 * from the Authorization header or the credentials from the body, and hands the work to the store.
 * Failures are thrown and not answered here, and Refusals turns them into status codes. The
 * metadata on the routes sets the largest body and names the Crowd by which Limits counts the
 * request.
 */
using Microsoft.AspNetCore.Mvc;

namespace Kestrum.Online.Server;

/// <summary>The store, for those who come through the network.</summary>
static class StoreEndpoints
{
    const long LargestDocument = 12_500_000, LargestForm = 64_000;

    public static void MapStore(this WebApplication app)
    {
        RouteGroupBuilder doors = app.MapGroup("").WithMetadata(new RequestSizeLimitAttribute(LargestForm));
        // NewAccounts is counted twice by Limits, by the minute together with Doors and by the day
        // alone. With the default settings a caller's 31st request in one day's window is refused,
        // even if he has made few in that minute.
        doors.MapPost(Wire.Accounts, (Credentials who, HttpContext request, OnlineStore store, CancellationToken token) => Enter(request, store.SignUp(who.Email ?? "", who.Password ?? "", token))).WithMetadata(new CrowdOf(Crowd.NewAccounts));
        doors.MapPost(Wire.Sessions, (Credentials who, HttpContext request, OnlineStore store, CancellationToken token) => Enter(request, store.SignIn(who.Email ?? "", who.Password ?? "", Limits.CallerOf(request), token))).WithMetadata(new CrowdOf(Crowd.Doors));
        doors.MapPost(Wire.IdentityTokens, (ShownToken shown, HttpContext request, OnlineStore store, CancellationToken token) => Enter(request, store.SignInWith(shown.IdentityToken ?? "", token))).WithMetadata(new CrowdOf(Crowd.Doors));
        doors.MapPut(Wire.Password, async (NewPassword asked, HttpContext request, OnlineStore store, CancellationToken token) =>
        {
            // The store gives back the player's id, which is needed only for the log. The answer
            // has no body.
            string player = await store.ChangePassword(SessionOf(request.Request), asked.Old ?? "", asked.Fresh ?? "", Limits.CallerOf(request), token);
            request.RequestServices.GetRequiredService<ILogger<SignedIn>>().LogInformation("{Caller} changed the password of {Player}", Limits.CallerOf(request), player);
            return Results.NoContent();
        }).WithMetadata(new CrowdOf(Crowd.Doors));

        // OwnProof leaves the authority empty, as it does not know its public address, so it is
        // built from the scheme and host the caller used. An outside provider's address goes out
        // unchanged, and no provider at all gives 204.
        app.MapGet(Wire.Provider, async (HttpRequest request, OnlineStore store, CancellationToken token) => Maybe(await store.GetProvider(token) is { } provider
            ? provider with { Authority = provider.Authority == "" ? $"{request.Scheme}://{request.Host}/" : provider.Authority }
            : null));
        app.MapDelete(Wire.Session, async (HttpRequest request, OnlineStore store, CancellationToken token) => await Done(store.SignOut(SessionOf(request), token)));
        app.MapDelete(Wire.Sessions, async (HttpRequest request, OnlineStore store, CancellationToken token) => await Done(store.SignOutOthers(SessionOf(request), token)));
        app.MapDelete(Wire.Account, async (HttpRequest request, OnlineStore store, CancellationToken token) => await Done(store.Delete(SessionOf(request), token)));

        // Documents has three limits in Limits: requests a minute for each caller, requests at
        // once for each caller, and requests at once for all callers together.
        RouteGroupBuilder document = app.MapGroup($"{Wire.Documents}/{{name}}").WithMetadata(new RequestSizeLimitAttribute(LargestDocument), new CrowdOf(Crowd.Documents));
        document.MapGet("", async (string name, HttpRequest request, OnlineStore store, CancellationToken token) => Maybe(await store.Read(SessionOf(request), name, token)));
        document.MapGet("version", (string name, HttpRequest request, OnlineStore store, CancellationToken token) => store.GetVersion(SessionOf(request), name, token));
        document.MapDelete("", async (string name, HttpRequest request, OnlineStore store, CancellationToken token) => await Done(store.Delete(SessionOf(request), name, token)));
        // The body is deliberately no parameter of the handler: as one it would be read and parsed
        // before the first line could refuse the session.
        document.MapPut("", async (string name, HttpRequest request, OnlineStore store, CancellationToken token) =>
        {
            // Whoever is nobody here need not send twelve megabytes to learn it.
            await store.GetVersion(SessionOf(request), name, token);
            // Without this check ReadFromJsonAsync would throw an InvalidOperationException for
            // another content type, which Refusals reports as a 500.
            if (!request.HasJsonContentType()) throw new BadHttpRequestException("only JSON is understood", StatusCodes.Status415UnsupportedMediaType);
            NewVersion? sent = await request.ReadFromJsonAsync<NewVersion>(Wire.Json, token);
            // The body may be the JSON word null, may lack its fields, or may hold a null for one
            // of them. Each of these ends as a 400 before the store sees it.
            if (sent?.Fields == null || sent.Fields.ContainsValue(null!)) throw new OnlineException(OnlineTrouble.OperationFailed);
            // BasedOn goes to the store as it came. A HasChanged thrown there reaches the game as
            // 409.
            return await store.Write(SessionOf(request), name, sent.Fields, sent.BasedOn, token);
        });
    }

    /// <summary>The log names a player by his id alone.</summary>
    static async Task<SignedIn> Enter(HttpContext request, Task<SignedIn> door)
    {
        // Awaited before logging, so a refused sign-in leaves no line saying that it succeeded.
        SignedIn player = await door;
        request.RequestServices.GetRequiredService<ILogger<SignedIn>>().LogInformation("{Caller} signed in as {Player}", Limits.CallerOf(request), player.UserId);
        return player;
    }

    /// <summary>
    /// Wants exactly one Authorization header with this exact spelling: "Bearer abc" gives "abc",
    /// while "bearer abc", two headers or none count as an expired session and end as 401.
    /// </summary>
    static string SessionOf(HttpRequest request) =>
        request.Headers.Authorization is [{ } header] && header.StartsWith("Bearer ", StringComparison.Ordinal) ? header["Bearer ".Length..] : throw new OnlineException(OnlineTrouble.SessionExpired);

    /// <summary>
    /// Nothing found is a 204 and no error, so the game can tell an absent document from a refusal.
    /// </summary>
    static IResult Maybe<T>(T? found) where T : class => found == null ? Results.NoContent() : Results.Json(found, Wire.Json);

    /// <summary>
    /// The work has already begun when it is passed in. Awaiting it here lets its exception reach
    /// Refusals in place of a 204.
    /// </summary>
    static async Task<IResult> Done(Task work)
    {
        await work;
        return Results.NoContent();
    }
}
