/*
 * Runs a small OpenID Connect provider on OpenIddict, so that a browser can sign a player in by
 * e-mail and password. AddOwnProvider sets the protocol's rules, and MapOwnProvider puts a form at
 * the address where OpenIddict receives authorization requests. OpenIddict checks such a request
 * first and then lets it through to Show or SignIn, which read it back from the HttpContext. A
 * good password ends in Results.SignIn, from which OpenIddict makes the redirect with a code, and
 * it answers the token endpoint by itself. The identity token is signed with OwnProof.Key, the key
 * OwnProof.Check verifies it with.
 */
using System.Net;
using System.Security.Claims;
using Microsoft.AspNetCore;
using Microsoft.AspNetCore.Mvc;
using Microsoft.IdentityModel.Tokens;
using OpenIddict.Abstractions;
using OpenIddict.Server.AspNetCore;
using static OpenIddict.Abstractions.OpenIddictConstants;
using static OpenIddict.Server.OpenIddictServerEvents;

namespace Kestrum.Online.Server;

/// <summary>A page where the player signs in with his browser, so that the game never sees his password.</summary>
static class OwnProvider
{
    /// <summary>
    /// Serves both as OpenIddict's authorization endpoint and as the route of the form. If the two
    /// differed, the handlers would find no OpenIddict request to read.
    /// </summary>
    const string Page = "provider/sign-in";
    const long LargestForm = 64_000;

    public static void AddOwnProvider(this IServiceCollection services) => services.AddOpenIddict().AddServer(static server =>
    {
        server.SetAuthorizationEndpointUris(Page).SetTokenEndpointUris("provider/token").SetConfigurationEndpointUris(".well-known/openid-configuration").SetJsonWebKeySetEndpointUris(".well-known/jwks");
        server.AllowAuthorizationCodeFlow().RequireProofKeyForCodeExchange().RegisterScopes(Scopes.OpenId, Scopes.Email);
        // Five minutes is also the age at which Tokens.SubjectOf stops accepting a token, so a
        // longer identity token lifetime here would gain nothing.
        server.SetAuthorizationCodeLifetime(TimeSpan.FromMinutes(1)).SetAccessTokenLifetime(TimeSpan.FromMinutes(1)).SetIdentityTokenLifetime(TimeSpan.FromMinutes(5));
        // The signing key must be the very one OwnProof checks with, or each token made here would
        // be refused. The encryption key is made anew at each start, so a code handed out before a
        // restart cannot be redeemed after it.
        server.AddSigningKey(OwnProof.Key).AddEphemeralEncryptionKey();
        // In this mode OpenIddict knows no registered clients and will not start without handlers
        // that validate authorization and token requests, so the two below must stay.
        server.EnableDegradedMode(); // it keeps nothing: there is one game, and its answers are used at once
        // Passthrough is on for the authorization endpoint alone, which is why the form has routes
        // here and the token endpoint has none.
        server.UseAspNetCore().EnableAuthorizationEndpointPassthrough().DisableTransportSecurityRequirement();
        server.AddEventHandler<ValidateAuthorizationRequestContext>(static handler => handler.UseInlineHandler(static asked =>
        {
            // Only a program on the player's own computer gets an answer.
            if (asked.ClientId != OwnProof.Game) asked.Reject(Errors.InvalidClient);
            else if (!Uri.TryCreate(asked.RedirectUri, UriKind.Absolute, out Uri? back) || back is not { Scheme: "http", Host: "127.0.0.1", AbsolutePath: "/", UserInfo: "" }) asked.Reject(Errors.InvalidRequest);
            return default;
        }));
        server.AddEventHandler<ValidateTokenRequestContext>(static handler => handler.UseInlineHandler(static asked =>
        {
            if (asked.ClientId != OwnProof.Game) asked.Reject(Errors.InvalidClient);
            return default;
        }));
    });

    /// <summary>
    /// Program calls this only when OwnProof is in use, though the services are registered either
    /// way.
    /// </summary>
    public static void MapOwnProvider(this WebApplication app)
    {
        app.MapGet(Page, static (HttpContext request) => Show(request, trouble: ""));
        // Tries in the browser fall under the same Doors limits as sign-ins from the game.
        app.MapPost(Page, SignIn).WithMetadata(new RequestSizeLimitAttribute(LargestForm), new CrowdOf(Crowd.Doors));
    }

    static async Task<IResult> SignIn(HttpContext request, OnlineStore store, CancellationToken token)
    {
        OpenIddictRequest asked = request.GetOpenIddictServerRequest()!;
        string user;
        try
        {
            // A field left out arrives as an empty string, and judging it is left to the store.
            user = await store.Recognise((string?)asked["email"] ?? "", (string?)asked["password"] ?? "", Limits.CallerOf(request), token);
        }
        catch (OnlineException refusal)
        {
            request.RequestServices.GetRequiredService<ILogger<Refusals>>().LogWarning("{Caller} was refused in the browser: {Trouble}", Limits.CallerOf(request), refusal.Trouble);
            // Caught here and not left to Refusals, which would answer a person in a browser with
            // JSON. The form comes back with its hidden fields, so the next try continues the same
            // authorization request.
            return Show(request, refusal.Trouble switch
            {
                OnlineTrouble.TooManyTries => "Five wrong tries. The door opens again in 15 minutes.",
                OnlineTrouble.NoSuchAccount => "Nobody here by that name. Make an account in the game first.",
                OnlineTrouble.WrongPassword => "Wrong password. Take your time.",
                _ => "Check the address and the password.",
            });
        }
        var who = new ClaimsIdentity(TokenValidationParameters.DefaultAuthenticationType, Claims.Name, Claims.Role);
        // The openid scope is what makes OpenIddict issue an identity token at all. The subject is
        // the user id from the store, and OwnProof.Check later reads it back from the token.
        who.SetClaim(Claims.Subject, user).SetScopes(Scopes.OpenId).SetDestinations(static _ => [Destinations.IdentityToken]);
        return Results.SignIn(new ClaimsPrincipal(who), authenticationScheme: OpenIddictServerAspNetCoreDefaults.AuthenticationScheme);
    }

    static IResult Show(HttpContext request, string trouble)
    {
        // Nobody may lay this page under his own.
        request.Response.Headers.ContentSecurityPolicy = "default-src 'none'; style-src 'unsafe-inline'; base-uri 'none'; form-action 'self' http://127.0.0.1:*; frame-ancestors 'none'";
        // Refusals has set this header to attachment before the handler runs, and with it the
        // browser would save the page instead of showing it.
        request.Response.Headers.Remove("Content-Disposition");
        OpenIddictRequest asked = request.GetOpenIddictServerRequest()!;
        // On a POST OpenIddict reads the request from the form, so what came in the query, such as
        // client_id, state and the code challenge, has to travel along as hidden fields. E-mail
        // and password are left out because the form has its own inputs for them, and a refused
        // password is not written back into the page.
        string kept = string.Concat(asked.GetParameters().Where(static parameter => parameter.Key is not ("email" or "password")).Select(static parameter =>
            $"<input type=hidden name=\"{WebUtility.HtmlEncode(parameter.Key)}\" value=\"{WebUtility.HtmlEncode((string?)parameter.Value)}\">"));
        // With two dollar signs only doubled braces insert a value, so the single braces of the
        // styles stand as they are. The text in kept is encoded already, and encoding it again
        // would show its tags as text.
        return Results.Content($$"""
            <!doctype html><html lang=en><meta charset=utf-8><meta name=viewport content="width=device-width"><title>Kestrum</title>
            <style>
              body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #0a1718; color: #fff5dc; font: 20px/1.5 "Fira Sans", sans-serif }
              form { width: min(26em, 90vw); box-sizing: border-box; padding: 2em; background: #102426; border-radius: 6px }
              h1 { margin: 0 0 .5em; font-size: 1.8em; line-height: 1.1 } p { color: #ff7a5c; min-height: 1.5em; margin: .5em 0 }
              label { display: block; margin: .8em 0; font-weight: 600 }
              input { width: 100%; box-sizing: border-box; padding: .6em; font: inherit; color: inherit; background: #0a1718; border: 1px solid #4a6668; border-radius: 4px }
              button { width: 100%; padding: .6em; font: inherit; font-weight: 600; color: #14110a; background: #ffc233; border: 0; border-bottom: 4px solid #b8860b; border-radius: 4px }
            </style>
            <form method=post><h1>Your garage, elsewhere too</h1>{{kept}}
              <label>E-mail <input name=email type=email autocomplete=username required autofocus></label>
              <label>Password <input name=password type=password autocomplete=current-password required></label>
              <p role=alert>{{WebUtility.HtmlEncode(trouble)}}</p><button>Sign in</button>
            </form></html>
            """, "text/html; charset=utf-8");
    }
}
