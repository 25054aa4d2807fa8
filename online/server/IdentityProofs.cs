using System.Security.Cryptography;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Protocols;
using Microsoft.IdentityModel.Protocols.OpenIdConnect;
using Microsoft.IdentityModel.Tokens;

namespace Kestrum.Online.Server;

/// <summary>The sign-in page of this very server, whose tokens speak of accounts that are here.</summary>
sealed class OwnProof : IIdentityProof
{
    public const string Game = "kestrum";

    /// <summary>A sign-in takes minutes, so the key need not live longer than the program.</summary>
    public static readonly RsaSecurityKey Key = new(RSA.Create(2048)) { KeyId = Guid.NewGuid().ToString("N") };

    /// <summary>The caller knows best under which address he reaches this server.</summary>
    public SignInProvider Provider { get; } = new("", Game);

    public async Task<Identity> Check(string identityToken, CancellationToken token) =>
        // Who has the key is this program, whatever name it was called by.
        new(await Tokens.SubjectOf(identityToken, Game, new TokenValidationParameters { IssuerSigningKey = Key, ValidateIssuer = false }), "", IsOurs: true);
}

/// <summary>Somebody else who knows who people are.</summary>
sealed class OutsideProof(SignInProvider provider) : IIdentityProof
{
    readonly ConfigurationManager<OpenIdConnectConfiguration> about = new($"{provider.Authority.TrimEnd('/')}/.well-known/openid-configuration", new OpenIdConnectConfigurationRetriever(), new HttpDocumentRetriever { RequireHttps = !new Uri(provider.Authority).IsLoopback });

    public SignInProvider Provider => provider;

    public async Task<Identity> Check(string identityToken, CancellationToken token)
    {
        OpenIdConnectConfiguration now;
        try
        {
            now = await about.GetConfigurationAsync(token);
        }
        catch (InvalidOperationException unreachable)
        {
            throw new OnlineException(OnlineTrouble.NoService, unreachable);
        }
        string subject = await Tokens.SubjectOf(identityToken, provider.ClientId, new TokenValidationParameters { IssuerSigningKeys = now.SigningKeys, ValidIssuer = now.Issuer });
        return new Identity($"{now.Issuer} {subject}", new JsonWebToken(identityToken).TryGetPayloadValue("email", out string? email) ? email ?? "" : "", IsOurs: false);
    }
}

static class Tokens
{
    /// <summary>Long enough to come from the browser to here, too short to be found later and used again.</summary>
    static readonly TimeSpan oldest = TimeSpan.FromMinutes(5);

    public static async Task<string> SubjectOf(string identityToken, string audience, TokenValidationParameters rules)
    {
        rules.ValidAudience = audience;
        rules.ValidAlgorithms = [SecurityAlgorithms.RsaSha256, SecurityAlgorithms.RsaSsaPssSha256, SecurityAlgorithms.EcdsaSha256];
        TokenValidationResult result = await new JsonWebTokenHandler { MapInboundClaims = false }.ValidateTokenAsync(identityToken, rules);
        return result is { IsValid: true, SecurityToken: JsonWebToken { Subject: { Length: > 0 } subject } proof } && DateTime.UtcNow - proof.IssuedAt < oldest
            ? subject
            : throw new OnlineException(OnlineTrouble.ProviderRefused);
    }
}
