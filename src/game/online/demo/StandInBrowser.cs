using System.Net;
using System.Text.RegularExpressions;

namespace Kestrum;

/// <summary>Signs in on the server's page as a player does in his browser, for demos and tests.</summary>
static partial class StandInBrowser
{
    /// <summary>Gives back what the last page says.</summary>
    public static async Task<string> SignIn(Uri page, string email, string password)
    {
        using var browser = new HttpClient();
        string form = await browser.GetStringAsync(page).ConfigureAwait(false);
        var fields = Hidden().Matches(form).ToDictionary(static field => field.Groups[1].Value, static field => WebUtility.HtmlDecode(field.Groups[2].Value));
        (fields["email"], fields["password"]) = (email, password);
        using HttpResponseMessage next = await browser.PostAsync(page, new FormUrlEncodedContent(fields)).ConfigureAwait(false);
        return await next.Content.ReadAsStringAsync().ConfigureAwait(false);
    }

    [GeneratedRegex("""type=hidden name="([^"]*)" value="([^"]*)">""")] private static partial Regex Hidden();
}
