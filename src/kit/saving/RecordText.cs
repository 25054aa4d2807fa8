using System.Reflection;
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

    /// <summary>Learns beside the game what these records and all in them hold. The first one that is read would wait for it.</summary>
    public static void GetReady(params Type[] records)
    {
        HashSet<Type> known = [];
        Task.Run(() =>
        {
            foreach (Type record in records) Learn(record);
        });

        void Learn(Type type)
        {
            if (!known.Add(type)) return;
            switch (contracts.ResolveContract(type))
            {
                case JsonObjectContract fields:
                    foreach (JsonProperty field in fields.Properties) Learn(field.PropertyType!);
                    break;
                case JsonDictionaryContract map:
                    Learn(map.DictionaryValueType!);
                    break;
                case JsonArrayContract list:
                    Learn(list.CollectionItemType!);
                    break;
            }
        }
    }

    /// <summary>
    /// What is missing stays as a new record has it. Throws a <see cref="JsonException"/> when the text is damaged or tells
    /// of something else; who has nothing better can take it as far as it goes.
    /// </summary>
    public static T Read<T>(string text, bool asFarAsItGoes = false) where T : class => (T)Read(typeof(T), text, asFarAsItGoes);

    public static object Read(Type type, string text, bool asFarAsItGoes = false)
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
        object record = (asFarAsItGoes ? Parse(text).ToObject(type, JsonSerializer.Create(reading)) : JsonConvert.DeserializeObject(text, type, reading))
            ?? throw new JsonSerializationException("there is no record");
        if (unknownFields > 0 && Parse(text).Count == unknownFields) throw new JsonSerializationException("this is another record");
        if (strange.Count > 0 && Parse(text) is var whole) strangers.Add(record, [.. strange.Select(path => (JProperty)whole.SelectToken(path)!.Parent!)]);
        return record;

        bool IsUnknown(ErrorContext error)
        {
            if (error is not { Member: string name, OriginalObject: { } owner }) return false;
            if (contracts.IsUnknownKey(owner)) strange.Add(error.Path);
            else if (!contracts.IsUnknownField(owner, name)) return false;
            else if (type.IsInstanceOfType(owner)) unknownFields++;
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

    /// <summary>For who will freeze such records while somebody plays.</summary>
    public static void RehearseFreezing(params Type[] records)
    {
        foreach (Type record in records) RecordCopy.GetReady(record);
    }

    /// <summary>The record as it is now, to be written later.</summary>
    public static object Freeze(object record)
    {
        object copy = RecordCopy.Of(record);
        if (strangers.TryGetValue(record, out List<JProperty>? entries)) strangers.Add(copy, entries);
        return copy;
    }

    /// <summary>Everybody who knows a record goes on with it, and finds in it what the other one held.</summary>
    public static void Pour(object from, object into)
    {
        foreach (FieldInfo field in into.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            if (!field.FieldType.IsAssignableTo(typeof(Delegate))) // who listens goes on listening
                field.SetValue(into, field.GetValue(from));
        strangers.Remove(into);
        if (strangers.TryGetValue(from, out List<JProperty>? entries)) strangers.Add(into, entries);
    }

    static JObject Parse(string text) => JsonConvert.DeserializeObject<JObject>(text, asItStands) ?? throw new JsonSerializationException("there is no record");
}
