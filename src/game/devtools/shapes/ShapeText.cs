/*
 * Turns a shape into the text of a content file, leaving out each field that reads the same as in
 * a newly made object of its type. Fields goes through the public fields by reflection, and Write
 * gives the text of each value, calling Fields again for nested records.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Kestrum;

/// <summary>Writes a shape as an author would: only what is special about it.</summary>
static class ShapeText
{
    public static string Of(MBData data) => $$"""
        // Made with ./play --scene shapes
        {
          "CustomMeshBuilder": { "currentData": {
            {{string.Join(",\n    ", Fields(data))}}
          } },
          "MeshCollider": {}
        }

        """;

    static IEnumerable<string> Fields(object record)
    {
        // Texts are compared, not values, so a float of 1.0004 counts as a plain 1. The type needs
        // a constructor without parameters.
        object plain = Activator.CreateInstance(record.GetType())!;
        foreach (FieldInfo field in record.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (Write(field.GetValue(record)) is { } text && text != Write(field.GetValue(plain)))
                yield return $"\"{field.Name}\": {text}";
    }

    /// <summary>
    /// A nested record with nothing special becomes {}, so that items of a list keep their index.
    /// </summary>
    static string? Write(object? value) => value switch
    {
        null => null,
        float number => MathF.Round(number, 3).ToString(CultureInfo.InvariantCulture),
        int number => number.ToString(CultureInfo.InvariantCulture),
        string text => $"\"{text}\"",
        Vector2 place => $"[{Write(place.X)}, {Write(place.Y)}]",
        Vector3 place => $"[{Write(place.X)}, {Write(place.Y)}, {Write(place.Z)}]",
        Color color => $"\"#{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}\"",
        IList list => $"[{string.Join(", ", list.Cast<object>().Select(Write))}]",
        _ => string.Join(", ", Fields(value)) is var fields && fields != "" ? $"{{ {fields} }}" : "{}",
    };

    static int Byte(float share) => (int)MathF.Round(Math.Clamp(share, 0, 1) * 255);
}
