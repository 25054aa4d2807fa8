using System.Collections;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Kestrum;

/// <summary>What the texts of records may hold. Nothing where a car or a part should stand counts as missing, so that whoever needs it makes it anew.</summary>
sealed class RecordContracts : DefaultContractResolver
{
    /// <summary>Asked of a map whose entry could not be read: any text is a key for a map by text.</summary>
    public bool IsUnknownKey(object owner) => ResolveContract(owner.GetType()) is JsonDictionaryContract map && map.DictionaryKeyType != typeof(string);

    public bool IsUnknownField(object owner, string name) =>
        ResolveContract(owner.GetType()) is JsonObjectContract fields && fields.Properties.GetClosestMatchProperty(name) == null;

    // Code of its own for each field would be quicker after some ten thousand records, and takes 0.2 s before the first one.
    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new ReflectionValueProvider(member);

    // Otherwise a number where all cars should stand would be passed over, and the player had none.
    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
    {
        JsonProperty property = base.CreateProperty(member, serialization);
        if (member is FieldInfo { IsInitOnly: true }) (property.Writable, property.Required) = (true, Required.DisallowNull);
        return property;
    }

    protected override JsonDictionaryContract CreateDictionaryContract(Type type)
    {
        JsonDictionaryContract contract = base.CreateDictionaryContract(type);
        if (contract.DictionaryValueType is { IsValueType: false }) contract.OnDeserializedCallbacks.Add((map, _) => DropNothing((IDictionary)map));
        return contract;
    }

    protected override JsonArrayContract CreateArrayContract(Type type)
    {
        JsonArrayContract contract = base.CreateArrayContract(type);
        if (!type.IsArray && contract.CollectionItemType is { IsValueType: false }) contract.OnDeserializedCallbacks.Add(static (items, _) => { if (items is IList list) DropNothing(list); }); // a set is none
        return contract;
    }

    static void DropNothing(IDictionary map)
    {
        foreach (object? value in map.Values)
            if (value == null)
            {
                foreach (object key in map.Keys.Cast<object>().Where(key => map[key] == null).ToList()) map.Remove(key);
                return;
            }
    }

    static void DropNothing(IList list)
    {
        for (int i = list.Count - 1; i >= 0; i--)
            if (list[i] == null)
                list.RemoveAt(i);
    }
}
