using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Marks that lie on the ground, such as those of tyres. Whoever makes them says where each piece begins and ends.</summary>
public sealed class GroundMarks : Effect
{
    const float Bumps = 0.05f; // metres: no ground is as even as a mark

    public int Most = 1024;
    public QuadShape Shape = QuadShape.Tread;
    public Color Color = new(0.02f, 0.02f, 0.02f);

    /// <summary>Multiplies all opacity: with more than 1, faint marks show too.</summary>
    public float Strength = 1;

    /// <summary>In metres; farther away they are too small to see.</summary>
    public float Reach = 90;

    Quad[] marks = [];
    int used;

    /// <summary>Replaces what was there.</summary>
    public void Set(int place, Vector3 fromLeft, Vector3 fromRight, Vector3 toLeft, Vector3 toRight, float fromOpacity, float toOpacity)
    {
        if (marks.Length != Most) Array.Resize(ref marks, Most);
        used = Math.Max(used, place + 1);
        (fromOpacity, toOpacity) = (MathF.Min(fromOpacity * Strength, 1), MathF.Min(toOpacity * Strength, 1));
        marks[place] = new Quad
        {
            FromLeft = new Vector4(fromLeft, fromOpacity), FromRight = new Vector4(fromRight, fromOpacity),
            ToLeft = new Vector4(toLeft, toOpacity), ToRight = new Vector4(toRight, toOpacity),
        };
    }

    /// <summary>What goes on after it begins as dark as this ends.</summary>
    public void SetEnd(int place, float opacity)
    {
        if (place < used && marks[place].ToLeft != default) marks[place].ToLeft.W = marks[place].ToRight.W = MathF.Min(opacity * Strength, 1);
    }

    public void Remove(int place)
    {
        if (place < used) marks[place] = default;
    }

    public void Clear()
    {
        Array.Clear(marks, 0, used);
        used = 0;
    }

    internal override void Show(QuadList list)
    {
        Vector4 light = new(Light.Of(Color), 0), cell = Shape.Cell(), manner = new QuadManner(-Bumps, 1, 0).ToVector();
        for (int i = 0; i < used; i++)
        {
            ref Quad mark = ref marks[i];
            if (mark.FromLeft.W + mark.ToLeft.W <= 0) continue;
            Vector3 middle = (mark.FromLeft + mark.ToRight).AsVector3() / 2;
            if (Vector3.DistanceSquared(middle, list.View.Position) > Reach * Reach || !list.Frustum.Sees(middle, 0.6f)) continue;
            ref Quad quad = ref list.Add(middle, isOnGround: true);
            quad = mark;
            (quad.Light, quad.Cell, quad.Manner) = (light, cell, manner);
        }
    }
}
