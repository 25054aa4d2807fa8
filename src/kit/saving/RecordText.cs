using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Kestrum;

/// <summary>Records as text. What a map holds under a name that this version does not know, such as a newer car, is written back as it came.</summary>
public static class RecordText
{
    static readonly RecordContracts contracts = new();
    static readonly JsonSerializerSettings writing = new() { ContractResolver = contracts, ReferenceLoopHandling = ReferenceLoopHandling.Ignore };
    static readonly JsonSerializerSettings asItStands = new() { DateParseHandling = DateParseHandling.None };

    /// <summary>By record: entries of its maps, each still in the text it came from.</summary>
    static readonly ConditionalWeakTable<object, List<JProperty>> strangers = [];

    /// <summary>
    /// What is missing stays as a new record has it. Throws a <see cref="JsonException"/> when the text is damaged or tells
    /// of something else; who has nothing better can take it as far as it goes.
    /// </summary>
    public static T Read<T>(string text, bool asFarAsItGoes = false) where T : class
    {
        List<string> strange = [];
        int unknownFields = 0;
        var reading = new JsonSerializerSettings
        {
            ContractResolver = contracts,
            NullValueHandling = NullValueHandling.Ignore,
            MissingMemberHandling = MissingMemberHandling.Error,
            Error = (_, found) => found.ErrorContext.Handled = IsUnknown(found.ErrorContext) || asFarAsItGoes,
        };
        T record = (asFarAsItGoes ? Parse(text).ToObject<T>(JsonSerializer.Create(reading)) : JsonConvert.DeserializeObject<T>(text, reading))
            ?? throw new JsonSerializationException("there is no record");
        if (unknownFields > 0 && Parse(text).Count == unknownFields) throw new JsonSerializationException("this is another record");
        if (strange.Count > 0 && Parse(text) is var whole) strangers.Add(record, [.. strange.Select(path => (JProperty)whole.SelectToken(path)!.Parent!)]);
        return record;

        bool IsUnknown(ErrorContext error)
        {
            if (error is not { Member: string name, OriginalObject: { } owner }) return false;
            if (contracts.IsUnknownKey(owner)) strange.Add(error.Path);
            else if (!contracts.IsUnknownField(owner, name)) return false;
            else if (owner is T) unknownFields++;
            return true;
        }
    }

    public static string Write(object record)
    {
        string text = JsonConvert.SerializeObject(record, writing);
        if (!strangers.TryGetValue(record, out List<JProperty>? entries)) return text;
        JObject whole = Parse(text);
        foreach (JProperty entry in entries) (whole.SelectToken(entry.Parent!.Path) as JObject)?.TryAdd(entry.Name, entry.Value);
        return whole.ToString(Formatting.None);
    }

    public static T Copy<T>(T record) where T : class => Read<T>(Write(record));

    static JObject Parse(string text) => JsonConvert.DeserializeObject<JObject>(text, asItStands)!;
}
