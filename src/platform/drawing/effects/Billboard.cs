using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A picture in the world that always faces the player.</summary>
public sealed class Billboard : Effect
{
    [MainField] public Texture? Picture;

    /// <summary>Without a picture.</summary>
    public QuadShape Shape = QuadShape.Halo;

    /// <summary>In metres.</summary>
    public Vector2 Size = Vector2.One;
    public Color Color = Color.White;
    public float Brightness = 1;

    /// <summary>0 hides what is behind, 1 adds its light.</summary>
    public float Shine;

    /// <summary>0 is as bright by night as by day.</summary>
    public float Lit;

    /// <summary>Stands like a sign instead of tilting with the view.</summary>
    public bool IsUpright;

    internal override void Show(QuadList list)
    {
        Vector3 place = Transform.Position, up = IsUpright ? Vector3.UnitY : list.View.Up, half = up * (Size.Y / 2);
        if (!list.Frustum.Sees(place, Size.Length() / 2)) return;
        Vector3 right = IsUpright ? Vector3.Normalize(Vector3.Cross(up, list.View.Ahead) + list.View.Right * 0.001f) : list.View.Right;
        ref Quad quad = ref list.Add(place, Picture);
        // Pictures begin with their upper row.
        quad.Span(place + half, place - half, right * (Size.X / 2), right * (Size.X / 2), Color.A, Color.A);
        quad.Light = new Vector4(Light.Of(Color) * Brightness, Shine);
        quad.Cell = Picture == null ? Shape.Cell() : new Vector4(0, 0, 1, 1);
        quad.Manner = new QuadManner(0, Lit, 0).ToVector();
    }
}
