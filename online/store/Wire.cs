using System.Text.Encodings.Web;
using System.Text.Json;

namespace Kestrum.Online;

/// <summary>What the game and the server say to each other.</summary>
public static class Wire
{
    public const string Accounts = "accounts", Sessions = "sessions", Session = "session", Account = "account", Password = "account/password", Provider = "provider", IdentityTokens = "identity-tokens", Documents = "documents";

    /// <summary>A garage is full of quotation marks. Nobody puts these texts into a page, so each need not be written with six letters.</summary>
    public static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
}

public sealed record Credentials(string Email, string Password)
{
    public override string ToString() => nameof(Credentials);
}

public sealed record NewPassword(string Old, string Fresh)
{
    public override string ToString() => nameof(NewPassword);
}

public sealed record ShownToken(string IdentityToken)
{
    public override string ToString() => nameof(ShownToken);
}

public sealed record NewVersion(long BasedOn, Dictionary<string, string> Fields);

public sealed record Refusal(OnlineTrouble Trouble);
