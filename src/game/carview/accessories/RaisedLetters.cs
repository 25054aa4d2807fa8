using System.Globalization;
using System.Text;

namespace Kestrum;

/// <summary>Letters as things, for plates and signs. There are capitals, digits and the hyphen.</summary>
static class RaisedLetters
{
    /// <summary>From one letter to the next, as a share of its height, where there is room enough.</summary>
    public const float Pitch = 0.82f;

    // Of a wide letter, and how much of its place it may take.
    const float Width = 0.86f, Full = 0.95f;

    /// <summary>As near as these letters come to what somebody wrote.</summary>
    public static string Spell(string text)
    {
        var spelled = new StringBuilder();
        string apart = text.ToUpper(CultureInfo.InvariantCulture).Normalize(NormalizationForm.FormD);
        for (int i = 0; i < apart.Length; i++)
            if (CanSpell(apart[i]) || apart[i] == ' ') spelled.Append(apart[i]);
            else spelled.Append(InLatin.Of(apart[i], i + 1 < apart.Length ? apart[i + 1] : default));
        return spelled.ToString().Trim();
    }

    public static bool CanSpell(char sign) => char.IsAsciiLetterOrDigit(sign) || sign == '-';

    /// <summary>Onto a line, so far from its middle to the right of whoever reads it. Where they stand close they are narrow.</summary>
    public static MeshPainter Add(SceneObject line, string alphabet, char sign, float aside, float height, float pitch)
    {
        SceneObject made = line.Stage.Content.Template(alphabet + sign).Spawn(line);
        made.Transform.SetLocalPose(new Vector3(-aside, 0, 0), Quaternion.Identity);
        made.Transform.LocalScale = new Vector3(MathF.Min(height * Width, pitch * Full), height, 1);
        MeshView view = made.Get<MeshView>()!;
        return made.Add(new MeshPainter { data = [new MeshPainter.Data { renderer = view, slots = [.. view.Mesh!.Slots.Select(slot => slot.Name)] }] });
    }
}
