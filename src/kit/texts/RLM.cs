using System.Globalization;

namespace Kestrum;

/// <summary>Every text on the screen comes from here, by its id.</summary>
public static class RLM
{
    static readonly (string Code, ELanguage Language)[] codes =
    [
        ("en", ELanguage.English), ("fr", ELanguage.French), ("de", ELanguage.German), ("id", ELanguage.Indonesian), ("it", ELanguage.Italian),
        ("ko", ELanguage.Korean), ("pl", ELanguage.Polish), ("pt", ELanguage.Portuguese), ("ru", ELanguage.Russian), ("es", ELanguage.Spanish),
        ("tr", ELanguage.Turkish), ("vi", ELanguage.Vietnamese), ("hi", ELanguage.Hindi), ("ur", ELanguage.Urdu), ("fil", ELanguage.Filipino),
    ];

    static int languageIndex;

    /// <summary>The language has changed; brings its number.</summary>
    public static event Action<int>? OnUpdateAllTexts;

    public static int LanguageIndex => languageIndex;
    public static ELanguage Language => (ELanguage)languageIndex;

    /// <summary>Numbers for the player are written in this one: 1,000 or 1.000.</summary>
    public static CultureInfo Culture { get; private set; } = CultureInfo.InvariantCulture;

    public static void Init(int language)
    {
        Use(language);
        LocalizationsDB.Init(language);
        OnUpdateAllTexts?.Invoke(language);
    }

    /// <summary>The id itself when nobody has written that text.</summary>
    public static string Translate(string txtId) => LocalizationsDB.Translate(txtId.ToLowerInvariant(), out string text) ? text : txtId;

    /// <summary>The name of a thing as a title: texts have it as it stands in the middle of a sentence.</summary>
    public static string TranslateName(string txtId) => Translate(txtId) is [var first, ..] name ? char.ToUpper(first, Culture) + name[1..] : "";

    /// <summary>Puts a word into the place marked &lt;val&gt;.</summary>
    public static string TranslateInsert(string txtId, string? replaced) => Translate(txtId).Replace("<val>", replaced);

    /// <summary>Some languages write the sign first, some close to the number.</summary>
    public static string Percent(int value) => TranslateInsert("unit_percent", $"{value}");

    /// <summary>Puts words into the places marked &lt;val1&gt; and &lt;val2&gt;.</summary>
    public static string TranslateInsert2(string txtId, string? replaced1, string? replaced2) =>
        Translate(txtId).Replace("<val1>", replaced1).Replace("<val2>", replaced2);

    /// <summary>Whoever calls this has written the language down for the player already.</summary>
    public static void ChangeLanguageAndNotify(int language)
    {
        if (!Enum.IsDefined((ELanguage)language))
        {
            Stage.Current.Log.Error($"Cannot set {language}! Not valid ENUM entry");
            return;
        }
        Stage.Current.Log.Info($"Changed language to: {(ELanguage)language}");
        Use(language);
        LocalizationsDB.ChangeLanguage(language);
        OnUpdateAllTexts?.Invoke(language);
    }

    /// <summary>That of the computer, where the game has texts for it.</summary>
    public static ELanguage GetLanguageFromSystem() => GetLanguageFor(CultureInfo.CurrentUICulture);

    internal static ELanguage GetLanguageFor(CultureInfo culture)
    {
        ELanguage language = codes.FirstOrDefault(known => known.Code == culture.TwoLetterISOLanguageName, codes[0]).Language;
        return LocalizationsDB.LanguagesOf(Stage.Current.Content).Contains(language) ? language : ELanguage.English;
    }

    static void Use(int language)
    {
        languageIndex = language;
        Stage.Current.Interface.RunsLeft = (ELanguage)language == ELanguage.Urdu;
        try
        {
            Culture = WithVisibleGaps(CultureInfo.GetCultureInfo(codes.FirstOrDefault(known => known.Language == (ELanguage)language, codes[0]).Code));
            // The system learns how a language compares letters when one is first made large: that takes as long as a frame.
            TextInfo letters = Culture.TextInfo;
            Task.Run(() => letters.ToUpper('a'));
        }
        catch (CultureNotFoundException) // a computer without the tables of other countries
        {
            Culture = CultureInfo.InvariantCulture;
        }
    }

    /// <summary>French parts its thousands with a narrow space, which nobody sees between letters as slim as ours.</summary>
    static CultureInfo WithVisibleGaps(CultureInfo culture)
    {
        if (culture.NumberFormat.NumberGroupSeparator != "\u202f") return culture;
        culture = (CultureInfo)culture.Clone();
        culture.NumberFormat.NumberGroupSeparator = "\u00a0";
        return culture;
    }

    /// <summary>For content that names a text.</summary>
    /// <param name="group">What is loaded beside the texts of the whole game when this one is shown.</param>
    public static void CheckText(Complaints complaints, string field, string txtId, string group = LocalizationsDB.MainFolder)
    {
        if (LocalizationsDB.Find(complaints.Content, group, ELanguage.English, txtId.ToLowerInvariant()) != null) return;
        complaints.Add(field, $"there is no text '{txtId}'; add it to a file in {LocalizationsDB.PathInResources}/{group}/{ELanguage.English}/");
    }
}
