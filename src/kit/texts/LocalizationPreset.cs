namespace Kestrum;

/// <summary>Texts of one subject in one language, by their id. The folder names the group and the language: localizations/main/English/garage.jsonc.</summary>
public sealed class LocalizationPreset : Asset, IChecked
{
    [MainField] public Dictionary<string, string> translations = [];

    public void Check(Complaints complaints)
    {
        if (Path.Split('/') is not [LocalizationsDB.PathInResources, var group, var name, _] || !Enum.TryParse(name, out ELanguage language))
        {
            complaints.Add("", $"texts belong into {LocalizationsDB.PathInResources}/<group>/<language>/<subject>.jsonc; this file is '{Path}'");
            return;
        }
        foreach ((string id, string text) in translations)
        {
            if (id != id.ToLowerInvariant()) complaints.Add(id, $"'{id}' is never found; write it in lower case");
            if (LocalizationsDB.FilesOf(complaints.Content, group, language).Any(other => other.Path != Path && other.translations.ContainsKey(id)))
                complaints.Add(id, $"'{id}' stands in another file of this folder too; keep one");
            if (language != ELanguage.English) CompareWithEnglish(complaints, group, id, text);
        }
    }

    static void CompareWithEnglish(Complaints complaints, string group, string id, string text)
    {
        string? english = LocalizationsDB.FilesOf(complaints.Content, group, ELanguage.English)
            .Select(file => file.translations.GetValueOrDefault(id)).FirstOrDefault(found => found != null);
        if (english == null) complaints.Add(id, $"'{id}' has no English text; perhaps the id has changed");
        else if (PlaceholdersIn(english) != PlaceholdersIn(text)) complaints.Add(id, $"'{id}' has other <val> places than the English text \"{english}\"");
    }

    static string PlaceholdersIn(string text) =>
        string.Concat(new[] { "<val>", "<val1>", "<val2>" }.Where(place => text.Contains(place, StringComparison.Ordinal)));
}
