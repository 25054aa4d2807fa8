using System.Globalization;
using System.Text;

namespace Kestrum;

/// <summary>Letters as things, for plates and signs. There are capitals, digits and the hyphen.</summary>
static class RaisedLetters
{
    /// <summary>From one letter to the next, and its own width, as shares of its height.</summary>
    public const float Pitch = 0.82f;
    const float Width = 0.86f;

    /// <summary>As near as these letters come to what somebody wrote.</summary>
    public static string Spell(string text)
    {
        var spelled = new StringBuilder();
        foreach (char sign in text.ToUpper(CultureInfo.InvariantCulture).Replace("ß", "SS").Normalize(NormalizationForm.FormD))
            if (CanSpell(sign) || sign == ' ') spelled.Append(sign);
        return spelled.ToString().Trim();
    }

    public static bool CanSpell(char sign) => char.IsAsciiLetterOrDigit(sign) || sign == '-';

    /// <summary>Onto a line, so far from its middle to the right of whoever reads it.</summary>
    public static MeshPainter Add(SceneObject line, string alphabet, char sign, float aside, float height, float narrow = 1)
    {
        SceneObject made = line.Stage.Content.Template(alphabet + sign).Spawn(line);
        made.Transform.SetLocalPose(new Vector3(-aside, 0, 0), Quaternion.Identity);
        made.Transform.LocalScale = new Vector3(height * Width * narrow, height, 1);
        MeshView view = made.Get<MeshView>()!;
        return made.Add(new MeshPainter { data = [new MeshPainter.Data { renderer = view, slots = [.. view.Mesh!.Slots.Select(slot => slot.Name)] }] });
    }
}
