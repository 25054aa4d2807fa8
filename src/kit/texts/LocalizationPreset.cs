/*
 * Checks a file of texts against the files that are loaded beside it. Check reads group and
 * language from the path, gathers the neighbours through LocalizationsDB, then holds each id
 * against them, and against the English texts if it is a translation. It only adds complaints and
 * goes on, so one id can earn several.
 */
namespace Kestrum;

/// <summary>Texts of one subject in one language, by their id. The folder names the group and the language: localizations/main/English/garage.jsonc.</summary>
public sealed class LocalizationPreset : Asset, IChecked
{
    [MainField] public Dictionary<string, string> translations = [];

    public void Check(Complaints complaints)
    {
        // Needs exactly four parts, and a folder spelled like the enum member, since TryParse
        // minds the case here.
        if (Path.Split('/') is not [LocalizationsDB.PathInResources, var group, var name, _] || !Enum.TryParse(name, out ELanguage language))
        {
            complaints.Add("", $"texts belong into {LocalizationsDB.PathInResources}/<group>/<language>/<subject>.jsonc; this file is '{Path}'");
            return;
        }
        // Without leaving out its own path, each id would count as its own duplicate.
        List<LocalizationPreset> others = [.. LocalizationsDB.FilesOf(complaints.Content, group, language).Where(other => other.Path != Path)];
        List<LocalizationPreset> always = group == LocalizationsDB.MainFolder ? [] : [.. LocalizationsDB.FilesOf(complaints.Content, LocalizationsDB.MainFolder, language)];
        List<LocalizationPreset> english = language == ELanguage.English ? [] : [.. LocalizationsDB.FilesOf(complaints.Content, group, ELanguage.English)];
        foreach ((string id, string text) in translations)
        {
            // RLM lowers an id before looking it up, and the dictionary minds the case.
            if (id != id.ToLowerInvariant()) complaints.Add(id, $"'{id}' is never found; write it in lower case");
            if (others.Exists(other => other.translations.ContainsKey(id))) complaints.Add(id, $"'{id}' stands in another file of this folder too; keep one");
            if (always.Exists(other => other.translations.ContainsKey(id))) complaints.Add(id, $"'{id}' stands in {LocalizationsDB.MainFolder} too, which is always loaded; keep one");
            if (language != ELanguage.English) CompareWithEnglish(complaints, english, id, text);
        }
    }

    static void CompareWithEnglish(Complaints complaints, List<LocalizationPreset> files, string id, string text)
    {
        string? english = files.Find(file => file.translations.ContainsKey(id))?.translations[id];
        if (english == null) complaints.Add(id, $"'{id}' has no English text; perhaps the id has changed");
        else if (PlaceholdersIn(english) != PlaceholdersIn(text)) complaints.Add(id, $"'{id}' has other <val> places than the English text \"{english}\"");
    }

    /// <summary>
    /// Listed in fixed order and once each, so word order is free: "&lt;val2&gt; of &lt;val1&gt;"
    /// gives "&lt;val1&gt;&lt;val2&gt;".
    /// </summary>
    static string PlaceholdersIn(string text) =>
        string.Concat(new[] { "<val>", "<val1>", "<val2>" }.Where(place => text.Contains(place, StringComparison.Ordinal)));
}
