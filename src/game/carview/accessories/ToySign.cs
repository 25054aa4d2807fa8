namespace Kestrum;

/// <summary>A sign on a toy. The player writes on it what he likes, in the place of what it came with.</summary>
[Needs<MeshView>]
public sealed class ToySign : Component
{
    const string Alphabet = "models/extras/letter ";

    // Round letters reach a hair over the line that the others stand on.
    const float Rim = 0.0005f;

    /// <summary>The material of the letters it came with, and what they lie within: its lower left and upper right corner, as seen from behind.</summary>
    public string replaces = "";
    public Vector2 from, to;

    /// <summary>Just before its surface.</summary>
    public float front;
    public Color letters = new(0.015f, 0.016f, 0.02f);

    Mesh? usual;
    SceneObject? line;

    MeshView View => Object.Get<MeshView>()!;

    /// <summary>Without a text it says what it always said.</summary>
    public void Show(string? text)
    {
        usual ??= View.Mesh!;
        line?.Destroy();
        line = null;
        text = RaisedLetters.Spell(text ?? "");
        View.Mesh = text == "" ? usual : Blank(usual);
        if (text == "") return;

        line = Object.AddChild("text");
        Vector2 room = to - from;
        line.Transform.LocalPosition = new Vector3((from.X + to.X) / 2, from.Y, front);
        if (!RaisedLetters.IsCast(text))
        {
            RaisedLetters.Cut(line, Alphabet, text, room.Y, room).Painter.ApplyColor(letters);
            return;
        }
        float pitch = MathF.Min(room.Y * RaisedLetters.Pitch, room.X / text.Length);
        for (int i = 0; i < text.Length; i++)
            if (text[i] != ' ')
                RaisedLetters.Add(line, Alphabet, text[i], (i - (text.Length - 1) / 2f) * pitch, room.Y, pitch).ApplyColor(letters);
    }

    /// <summary>Around the letters there may be a frame of the same color; that stays.</summary>
    Mesh Blank(Mesh mesh)
    {
        var triangles = new List<int>();
        var parts = new List<MeshPart>();
        foreach (MeshPart part in mesh.Parts)
        {
            int first = triangles.Count;
            for (int i = part.First; i < part.First + part.Count; i += 3)
                if (mesh.Slots[part.Slot].Name != replaces || !IsLetter(mesh, i))
                    triangles.AddRange(mesh.Triangles.Slice(i, 3));
            parts.Add(part with { First = first, Count = triangles.Count - first });
        }
        return new Mesh([.. mesh.Vertices], [.. triangles], parts, mesh.Slots) { Shade = mesh.Shade, ModelRadius = mesh.ModelRadius };
    }

    bool IsLetter(Mesh mesh, int triangle)
    {
        for (int i = triangle; i < triangle + 3; i++)
        {
            Vector3 corner = mesh.Vertices[mesh.Triangles[i]].Position;
            if (corner.X < from.X - Rim || corner.X > to.X + Rim || corner.Y < from.Y - Rim || corner.Y > to.Y + Rim) return false;
        }
        return true;
    }
}
