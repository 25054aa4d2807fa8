/*
 * Fills records by reflection and checks that writing, reading and freezing them yields the same
 * text. Fill walks the fields of an object, Add puts one element into a collection, and Make
 * creates a value for a type, calling Fill or Add again for what lies inside. The depth passed
 * between them ends the descent.
 */
using System.Collections;
using System.Reflection;
using Newtonsoft.Json;

namespace Kestrum.Tests;

/// <summary>Whatever a record holds can be written and read again, filled to the last list.</summary>
public sealed class RecordKindTests
{
    /// <summary>
    /// Types may contain each other, so without a limit the filling might never end.
    /// </summary>
    const int Deepest = 6;

    /// <summary>
    /// Takes the kinds from CloudLoadedData.Types, so a record added there is tested without a
    /// change here.
    /// </summary>
    public static TheoryData<Type> Kinds => [.. CloudLoadedData.Types.Values, typeof(WindowSaves), typeof(ControlSaves), typeof(WithASet)];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void EveryKindIsReadBackAsItWasWritten(Type kind)
    {
        using var test = new TestStage();
        object record = Activator.CreateInstance(kind)!;
        Fill(record, 0);
        string text = RecordText.Write(record);
        Assert.Equal(text, RecordText.Write(RecordText.Read(kind, text)));
        Assert.Equal(text, RecordText.Write(RecordText.Freeze(record)));
    }

    [Fact]
    public void WhatIsBeingWrittenDoesNotChangeAnyMore()
    {
        using var test = new TestStage();
        var cars = new PlayerCarsData();
        cars.carParts[ECarID.Clerk] = new CarPartsStates();
        cars.carParts[ECarID.Clerk].AddIfNone("wheel fl").screwsStates.Add(new ScrewState());
        string before = RecordText.Write(cars);

        object frozen = RecordText.Freeze(cars);
        // Changes a part that was there and then adds another, so a frozen copy that shared inner
        // objects or lists would show it.
        cars.carParts[ECarID.Clerk].states["wheel fl"].SetAllScrewsDown();
        cars.carParts[ECarID.Clerk].AddIfNone("wheel fr");

        Assert.Equal(before, RecordText.Write(frozen));
    }

    [SavedAs("Kestrum.WithASet")]
    public sealed class WithASet
    {
        /// <summary>
        /// Cannot be assigned because it is readonly, so Fill has to add to the set that is there.
        /// </summary>
        public readonly HashSet<string> seen = [];
    }

    static void Fill(object thing, int depth)
    {
        foreach (FieldInfo field in thing.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            // Private fields count only with a JsonProperty attribute. Delegates are listeners,
            // not data.
            if (typeof(Delegate).IsAssignableFrom(field.FieldType) || field.IsPrivate && field.GetCustomAttribute<JsonPropertyAttribute>() == null) continue;
            object? value = field.GetValue(thing);
            // Arrays are lists of fixed size and cannot grow. A HashSet is neither IList nor
            // IDictionary, so it is recognised by its generic type.
            if (value is IDictionary or IList { IsFixedSize: false } || value?.GetType() is { IsGenericType: true } set && set.GetGenericTypeDefinition() == typeof(HashSet<>)) Add(value, depth);
            else if (value == null || field.FieldType.IsPrimitive || field.FieldType.IsEnum)
            {
                // A field stays as it is when it is readonly or when Make has nothing for it.
                if (!field.IsInitOnly && Make(field.FieldType, depth) is { } made) field.SetValue(thing, made);
            }
            else if (field.FieldType is { IsClass: true, Namespace: "Kestrum" } && depth < Deepest) Fill(value, depth + 1);
        }
    }

    static void Add(object items, int depth)
    {
        // A list has one type argument and a dictionary two, which are just the parameters of its
        // Add. If one of them cannot be made, the collection stays empty.
        Type[] kinds = items.GetType().GetGenericArguments();
        if (kinds.Select(kind => Make(kind, depth + 1)).ToArray() is var made && made.All(static item => item != null)) items.GetType().GetMethod("Add", kinds)!.Invoke(items, made);
    }

    /// <summary>
    /// Returns null for what it cannot make, and callers then leave the place alone. A nullable
    /// type is treated as the type inside it, so int? gives 1.
    /// </summary>
    static object? Make(Type kind, int depth)
    {
        kind = Nullable.GetUnderlyingType(kind) ?? kind;
        // Holds an umlaut, quotes and angle brackets to try the escaping.
        if (kind == typeof(string)) return "Ännchen's \"best\" <car>";
        if (kind == typeof(DateTime)) return new DateTime(2026, 12, 24, 10, 30, 0, DateTimeKind.Utc);
        if (kind.IsEnum) return Enum.GetValues(kind).GetValue(Enum.GetValues(kind).Length - 1);
        if (kind == typeof(bool)) return true;
        if (kind.IsPrimitive) return Convert.ChangeType(1, kind);
        // Reflection reports no parameterless constructor for a plain struct, yet Activator can
        // create one, so value types are excused from that test.
        if (depth >= Deepest || kind.IsAbstract || kind.IsArray || !kind.IsValueType && kind.GetConstructor(Type.EmptyTypes) == null) return null;
        object made = Activator.CreateInstance(kind)!;
        // A struct stays boxed in made, so the fields that Fill sets are not lost on a copy.
        if (made is IDictionary or IList || kind.IsGenericType && kind.GetGenericTypeDefinition() == typeof(HashSet<>)) Add(made, depth);
        else if (kind.Namespace == "Kestrum") Fill(made, depth + 1);
        return made;
    }
}
