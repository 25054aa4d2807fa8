namespace Kestrum;

/// <summary>The texts that are loaded: one group for the whole game, "main", and one for everybody one can talk to.</summary>
public static class LocalizationsDB
{
    public const string PathInResources = "localizations", MainFolder = "main";
    public const ELanguage FallbackLanguage = ELanguage.English;

    static readonly Dictionary<string, Dictionary<string, string>> loadedGroups = new(4);
    static readonly List<string> groupsList = [MainFolder];

    public static bool IsReady { get; private set; }

    static Content Content => Stage.Current.Content;

    public static void Init(int language)
    {
        if (IsReady) return;
        IsReady = true;
        ChangeLanguage(language);
    }

    public static void ChangeLanguage(int language)
    {
        loadedGroups.Clear();
        foreach (string group in groupsList) loadedGroups[group] = LoadPreset(group, language);
    }

    /// <summary>A talk brings the group of its speaker; it stays, and changes its language with the others.</summary>
    public static Dictionary<string, string> LoadGroup(string group, int language, bool force)
    {
        if (!force && loadedGroups.TryGetValue(group, out Dictionary<string, string>? known)) return known;
        groupsList.Remove(group);
        groupsList.Add(group);
        return loadedGroups[group] = LoadPreset(group, language);
    }

    public static void UnloadGroup(string group)
    {
        loadedGroups.Remove(group);
        groupsList.Remove(group);
    }

    /// <summary>False, and the id itself, when nobody has written that text.</summary>
    public static bool Translate(string txtId, out string translatedText)
    {
        foreach (Dictionary<string, string> group in loadedGroups.Values)
            if (group.TryGetValue(txtId, out translatedText!))
                return true;
        translatedText = txtId;
        return false;
    }

    /// <summary>Looks into this group first.</summary>
    public static bool Translate(string group, string txtId, out string translatedText) =>
        loadedGroups.TryGetValue(group, out Dictionary<string, string>? texts) && texts.TryGetValue(txtId, out translatedText!)
        || Translate(txtId, out translatedText);

    /// <summary>The languages with texts for the whole game.</summary>
    public static IEnumerable<ELanguage> LanguagesOf(Content content) =>
        Enum.GetValues<ELanguage>().Where(language => content.List($"{PathInResources}/{MainFolder}/{language}").Any());

    /// <summary>As those call it who speak it.</summary>
    public static string NameOf(Content content, ELanguage language)
    {
        string file = $"{PathInResources}/{MainFolder}/{language}/language"; // alone in it, so that a list of languages need not read all their texts
        return (content.Has(file) ? content.Asset<LocalizationPreset>(file).translations.GetValueOrDefault("langname") : null) ?? $"{language}";
    }

    /// <summary>The ids of the texts that players of that language still read in English.</summary>
    public static IEnumerable<string> NotYetIn(ELanguage language, Content content) =>
        content.ListFolders(PathInResources).SelectMany(group => IdsIn(content, group, FallbackLanguage).Except(IdsIn(content, group, language)));

    internal static IEnumerable<LocalizationPreset> FilesOf(Content content, string group, ELanguage language) =>
        content.List($"{PathInResources}/{group}/{language}").Select(content.Asset<LocalizationPreset>);

    /// <summary>In this group or in the one for the whole game; null when nobody has written it in that language.</summary>
    public static string? Find(Content content, string group, ELanguage language, string txtId)
    {
        foreach (string place in group == MainFolder ? [MainFolder] : new[] { group, MainFolder })
            foreach (LocalizationPreset file in FilesOf(content, place, language))
                if (file.translations.TryGetValue(txtId, out string? text))
                    return text;
        return null;
    }

    static IEnumerable<string> IdsIn(Content content, string group, ELanguage language) =>
        FilesOf(content, group, language).SelectMany(file => file.translations.Keys);

    /// <summary>What nobody has written in that language yet stands there in English.</summary>
    static Dictionary<string, string> LoadPreset(string group, int language)
    {
        Dictionary<string, string> texts = [];
        foreach (ELanguage source in new[] { (ELanguage)language, FallbackLanguage })
            foreach (LocalizationPreset file in FilesOf(Content, group, source))
                foreach ((string id, string text) in file.translations)
                    texts.TryAdd(id, text);
        if (texts.Count == 0) Stage.Current.Log.Error($"Failed to load localizations preset: {group}, {(ELanguage)language}");
        return texts;
    }
}
