using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A line through points, such as a cable or a way that is shown.</summary>
public sealed class LineView : Effect
{
    /// <summary>As seen from the object.</summary>
    public List<Vector3> Points = [];

    /// <summary>In metres, at its beginning and its end.</summary>
    public Vector2 Width = new(0.02f, 0.02f);

    /// <summary>One after the other along the line.</summary>
    public Color[] Colors = [Color.White];
    public float Brightness = 1;

    /// <summary>0 hides what is behind, 1 adds its light.</summary>
    public float Shine;

    /// <summary>0 is as bright by night as by day.</summary>
    public float Lit = 1;

    Gradient gradient;

    internal override void Show(QuadList list)
    {
        var ribbon = new Ribbon(list, new QuadManner(0, Lit, 0).ToVector(), Shine);
        for (int i = 0; i < Points.Count; i++)
        {
            float share = i / MathF.Max(Points.Count - 1, 1);
            ribbon.Add(Transform.PointToWorld(Points[i]), float.Lerp(Width.X, Width.Y, share), gradient.At(Colors, share) * new Vector4(Brightness, Brightness, Brightness, 1));
        }
    }
}
