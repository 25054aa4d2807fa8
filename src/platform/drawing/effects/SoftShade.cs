using System.Numerics;

namespace Kestrum.Platform;

/// <summary>The soft darkness below something wide, where no light of the sky arrives. It moves with its object or another one.</summary>
public sealed class SoftShade : Effect
{
    const float Reach = 70, Ends = 0.13f, Sides = 0.12f, Margin = 0.12f, Above = 0.03f;
    const float Evenness = 0.01f, EvennessFar = 0.002f; // from farther away, the ground's own shape is simpler
    const float StreetLamp = 20, OfStars = 0.08f, Longest = 3.5f, Rounded = 0.8f, LeavesOfIt = 0.25f;
    const float Small = 1, Spreads = 1.5f, Deeper = 1.4f; // metres: below somebody's feet it has no corners, and is darkest between them
    const float SpreadsEvenly = 1.9f; // so that it still shows round the rim of a wheel

    /// <summary>Hardly any ground is as even as its four corners: what rises so many meters through it is dark, too.</summary>
    [NotAuthored] public float Bumps = 0.1f;

    /// <summary>How much of the light it takes away in the middle.</summary>
    public float Darkness = 0.8f;

    /// <summary>In meters. A street lamp behind something so high throws its shadow onto the ground; lamps have no others.</summary>
    public float Height = 1.1f;

    /// <summary>How wide and how long it is below something that stands; whoever moves says where it lies.</summary>
    public Vector2 Size;

    /// <summary>It has no corners.</summary>
    [NotAuthored] public bool IsRound;

    Transform? owner;
    Vector3 frontLeft, frontRight, rearLeft, rearRight;
    float strength;

    /// <summary>Where its corners lie, as places on what it moves with. The strength is a share of its darkness.</summary>
    public void Lie(Transform below, Vector3 frontLeft, Vector3 frontRight, Vector3 rearLeft, Vector3 rearRight, float strength) =>
        (owner, this.frontLeft, this.frontRight, this.rearLeft, this.rearRight, this.strength) = (below, frontLeft, frontRight, rearLeft, rearRight, strength);

    protected override void OnCreated()
    {
        if (Size == default) return;
        (float side, float end) = (Size.X / 2 + Margin, Size.Y / 2 + Margin);
        Lie(Transform, new(-side, Above, end), new(side, Above, end), new(-side, Above, -end), new(side, Above, -end), 1);
    }

    internal override void Show(QuadList list)
    {
        if (strength <= 0 || owner is not { IsDestroyed: false }) return;
        Vector3 middle = owner.PointToWorld((frontLeft + rearRight) / 2);
        float far = Vector3.Distance(middle, list.View.Position), opacity = Darkness * strength * Math.Clamp((Reach - far) / 20, 0, 1);
        if (opacity <= 0 || !IsSeenFromAbove(list.View.Position) || !list.Frustum.Sees(middle, Vector3.Distance(frontLeft, rearRight) / 2 + (Height > 0 ? Longest : 0))) return;
        if (Height > 0) ShadeFromLamp(list, middle, opacity / Darkness);
        if (IsRound || Size.Y is > 0 and < Small)
        {
            AddRound(list, middle, IsRound ? opacity : opacity * Deeper, IsRound ? SpreadsEvenly : Spreads);
            return;
        }
        // The shape is soft at its sides; in front and behind, the corners fade.
        Add(list, middle, 0, Ends, 0, opacity, 0, 1, Bumps);
        Add(list, middle, 1 - Ends, 1, opacity, 0, 0, 1, Bumps);
        // Tyres stand in the middle of it, and what it counts nearer there would hide their lower ends. Kerbs lie beside them.
        float even = MathF.Min(Bumps, Evenness + EvennessFar * far);
        Add(list, middle, Ends, 1 - Ends, opacity, opacity, 0, Sides, Bumps);
        Add(list, middle, Ends, 1 - Ends, opacity, opacity, Sides, 1 - Sides, even);
        Add(list, middle, Ends, 1 - Ends, opacity, opacity, 1 - Sides, 1, Bumps);
    }

    /// <summary>From a pit beside it, what reaches beyond the rim would hang in the air.</summary>
    bool IsSeenFromAbove(Vector3 eyes)
    {
        Vector3 place = owner!.PointToWorld(rearLeft), ahead = owner.PointToWorld(frontLeft) - place, right = owner.PointToWorld(rearRight) - place;
        return Vector3.Dot(eyes - place, Vector3.Cross(ahead, right)) > 0;
    }

    void AddRound(QuadList list, Vector3 middle, float opacity, float spreads)
    {
        ref Quad quad = ref list.Add(middle, isOnGround: true);
        Vector3 ahead = (owner!.PointToWorld((frontLeft + frontRight) / 2) - middle) * spreads, right = (owner.PointToWorld((frontRight + rearRight) / 2) - middle) * spreads;
        quad.Span(middle - ahead, middle + ahead, right, right, opacity, opacity);
        (quad.Light, quad.Cell, quad.Manner) = (Vector4.Zero, QuadShape.Dot.Cell(), new QuadManner(-Bumps, 0, 0).ToVector());
    }

    /// <summary>Of the lamp that is strongest here. Where two are equal there is none, so that it never jumps.</summary>
    void ShadeFromLamp(QuadList list, Vector3 middle, float opacity)
    {
        (float most, float next, Vector3 toLamp) = (0, 0, default);
        foreach (Lamp lamp in Stage.Drawing.Lamps)
        {
            if (lamp.Brightness < StreetLamp || lamp.IsHeadlight || lamp.Cone > 0) continue;
            Vector3 way = lamp.Transform.Position - middle;
            float square = way.LengthSquared(), share = square / (lamp.Range * lamp.Range);
            if (share >= 1 || way.Y < Height * 1.5f) continue;
            float end = 1 - share * share, light = lamp.Brightness * end * end * way.Y / (square * MathF.Sqrt(square));
            if (light > most) (most, next, toLamp) = (light, most, way);
            else next = MathF.Max(next, light);
        }
        if (most <= 0) return;
        float others = OfStars + next + (Stage.Drawing.Suns.Count > 0 ? Stage.Drawing.Suns[^1].Brightness * MathF.Max(-Stage.Drawing.Suns[^1].Transform.Forward.Y, 0) : 0);
        opacity *= (most - next) / (most + others) * (1 - LeavesOfIt);

        Vector3 ahead = owner!.PointToWorld(frontLeft) - owner.PointToWorld(rearLeft), right = owner.PointToWorld(frontRight) - owner.PointToWorld(frontLeft);
        Vector3 up = Vector3.Normalize(Vector3.Cross(ahead, right)), away = up * Vector3.Dot(toLamp, up) - toLamp;
        float flat = away.Length();
        if (opacity < 0.02f || flat < 0.1f) return;
        away /= flat;
        Vector3 side = Vector3.Cross(up, away);
        float wide = Rounded * (MathF.Abs(Vector3.Dot(ahead, side)) + MathF.Abs(Vector3.Dot(right, side))) / 2;
        float below = Rounded * (MathF.Abs(Vector3.Dot(ahead, away)) + MathF.Abs(Vector3.Dot(right, away))) / 2;
        float length = below + MathF.Min(flat * Height / (toLamp.Y - Height), Longest);
        Span(-below, 0, 0, opacity);
        Span(0, length * 0.6f, opacity, opacity);
        Span(length * 0.6f, length, opacity, 0);

        void Span(float from, float to, float fromOpacity, float toOpacity)
        {
            ref Quad quad = ref list.Add(middle, isOnGround: true);
            quad.Span(middle + away * from, middle + away * to, side * wide, side * wide, fromOpacity, toOpacity);
            (quad.Light, quad.Cell, quad.Manner) = (Vector4.Zero, QuadShape.Line.Cell(), new QuadManner(-Bumps, 0, 0).ToVector());
        }
    }

    void Add(QuadList list, Vector3 middle, float from, float to, float fromOpacity, float toOpacity, float left, float right, float bumps)
    {
        ref Quad quad = ref list.Add(middle, isOnGround: true);
        quad.FromLeft = new Vector4(At(left, from), fromOpacity);
        quad.FromRight = new Vector4(At(right, from), fromOpacity);
        quad.ToLeft = new Vector4(At(left, to), toOpacity);
        quad.ToRight = new Vector4(At(right, to), toOpacity);
        Vector4 cell = QuadShape.Line.Cell();
        (quad.Light, quad.Cell, quad.Manner) = (Vector4.Zero, new Vector4(cell.X + cell.Z * left, cell.Y, cell.Z * (right - left), cell.W), new QuadManner(-bumps, 0, 0).ToVector());
    }

    Vector3 At(float across, float along) =>
        owner!.PointToWorld(Vector3.Lerp(Vector3.Lerp(rearLeft, frontLeft, along), Vector3.Lerp(rearRight, frontRight, along), across));
}
