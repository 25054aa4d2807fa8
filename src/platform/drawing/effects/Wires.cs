/*
 * Keeps lines in a list and shows all of them anew whenever Show is called. Each goes into the
 * QuadList twice: with its own opacity, and with 0.22 of it under another manner, for where things
 * cover it.
 */
using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Thin lines for whoever builds the game. They are seen through everything, though fainter there, and stay until they are cleared.</summary>
public sealed class Wires : Effect
{
    const float Width = 0.006f, ThroughThings = 0.22f;

    readonly List<(Vector3 From, Vector3 To, Vector4 Light)> lines = [];

    public int Count => lines.Count;
    internal IReadOnlyList<(Vector3 From, Vector3 To, Vector4 Light)> Lines => lines;

    public void Clear() => lines.Clear();

    public void Line(Vector3 from, Vector3 to, Color color) => lines.Add((from, to, new Vector4(Light.Of(color), color.A)));

    internal override void Show(QuadList list)
    {
        Vector4 before = Vector4.Zero, behind = Vector4.UnitW;
        foreach ((Vector3 from, Vector3 to, Vector4 light) in lines)
        {
            Add(list, from, to, light, before);
            Add(list, from, to, light with { W = light.W * ThroughThings }, behind);
        }
    }

    static void Add(QuadList list, Vector3 from, Vector3 to, Vector4 light, Vector4 manner)
    {
        // A fresh ribbon for each line keeps it from being joined to the one before. If both ends
        // meet, the ribbon drops the second point and nothing is drawn.
        var ribbon = new Ribbon(list, manner, shine: 0);
        ribbon.Add(from, Width, light);
        ribbon.Add(to, Width, light);
    }
}
