using System.Globalization;
using System.Text;

namespace Kestrum;

/// <summary>Letters as things, for plates and signs. Some were cast: capitals, digits and the hyphen. A text with any other letter is cut out as a whole, in every alphabet that the game has typefaces for.</summary>
static class RaisedLetters
{
    /// <summary>From one letter to the next, as a share of its height, where there is room enough.</summary>
    public const float Pitch = 0.82f;

    // Of a wide letter, and how much of its place it may take.
    const float Width = 0.86f, Full = 0.95f;

    // Of a capital, compared with the size of its letters.
    const float Capital = 0.7f;

    /// <summary>What can stand there of what somebody wrote.</summary>
    public static string Spell(string text)
    {
        var spelled = new StringBuilder();
        foreach (char sign in text.Normalize().ToUpper(RLM.Culture).Replace("ß", "SS"))
            if (IsCast(sign) || sign == ' ' || IsLetter(sign) && TypefaceFor("").Has(sign))
                spelled.Append(sign);
        return spelled.ToString().Trim();
    }

    public static bool IsCast(char sign) => char.IsAsciiLetterOrDigit(sign) || sign == '-';

    public static bool IsCast(string text) => text.All(static sign => IsCast(sign) || sign == ' ');

    /// <summary>Onto a line, so far from its middle to the right of whoever reads it. Where they stand close they are narrow.</summary>
    public static MeshPainter Add(SceneObject line, string alphabet, char sign, float aside, float height, float pitch)
    {
        SceneObject made = line.Stage.Content.Template(alphabet + sign).Spawn(line);
        made.Transform.SetLocalPose(new Vector3(-aside, 0, 0), Quaternion.Identity);
        made.Transform.LocalScale = new Vector3(MathF.Min(height * Width, pitch * Full), height, 1);
        return Painter(made.Get<MeshView>()!);
    }

    /// <summary>A whole text, round the middle of a line whose capitals are so high. Also tells how large its letters became.</summary>
    public static (MeshPainter Painter, TextShape Shape, float Size) Cut(SceneObject line, string alphabet, string text, float height, Vector2 room)
    {
        MeshSlot worn = line.Stage.Content.Template(alphabet + 'A').Root.Get<MeshView>()!.Mesh!.Slots[0];
        TextShape shape = TextShape.Cut(TypefaceFor(alphabet), text, worn);
        float size = MathF.Min(height / Capital, MathF.Min(room.X / shape.Size.X, room.Y / shape.Size.Y));
        SceneObject made = line.AddChild("letters");
        made.Transform.LocalPosition = new Vector3(0, height / 2, 0);
        made.Transform.LocalScale = new Vector3(size, size, 1);
        return (Painter(made.Add(new MeshView { Mesh = shape.Mesh })), shape, size);
    }

    /// <summary>What takes the turn of all letters of a line from afar.</summary>
    public static MeshPainter AddPicture(SceneObject line)
    {
        const float From = 2;
        List<MeshView> letters = [];
        line.GetInTree(letters);
        foreach (MeshView letter in letters) letter.ShownUntil = From;
        return Painter(line.AddChild("from afar").Add(new MeshView { Mesh = ShapePicture.Of(line, letters, "letters"), ShownFrom = From, CastsShadow = false }));
    }

    /// <summary>The one that comes closest to letters of wood, of a racing car, or of a plate.</summary>
    static Font TypefaceFor(string alphabet) => Stage.Current.Content.Asset<Font>(alphabet switch
    {
        "models/plates/wood " => "vinyls/fonts/poster",
        "models/plates/race " => "vinyls/fonts/racer",
        _ => "ui/fonts/strong",
    });

    static bool IsLetter(char sign) => char.IsLetterOrDigit(sign) || CharUnicodeInfo.GetUnicodeCategory(sign) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark && sign < '\ufe00';

    static MeshPainter Painter(MeshView view) => view.Object.Add(new MeshPainter { data = [new MeshPainter.Data { renderer = view, slots = [.. view.Mesh!.Slots.Select(slot => slot.Name)] }] });
}
