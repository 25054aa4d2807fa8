namespace Kestrum;

/// <summary>A wire with a plug at each end. It hangs through, and swings until it has come to rest.</summary>
public sealed class HangingWire : Component
{
    const string Colored = "wire_color";
    const int Pieces = 16;

    /// <summary>On the panel, in meters: where it leaves the plug, and how far it goes on from there.</summary>
    const float Plug = 0.046f, Stiff = 0.05f;

    /// <summary>So much longer than its way is each piece, or one would see through where it bends.</summary>
    const float Overlap = 1.12f;
    const float Sag = 0.12f, Swings = 0.055f, SwingsASecond = 2.6f, Calms = 4.5f;

    readonly Transform[] pieces = new Transform[Pieces];

    [Authored] Template plug = null!, piece = null!;

    Transform from = null!, to = null!;
    float since;

    public void Wear(Color color)
    {
        foreach (Transform part in (ReadOnlySpan<Transform>)[from, to, .. pieces]) part.Object.GetInTree<MeshView>(includeInactive: true)!.Change(Colored).Color = color;
    }

    /// <summary>Somebody has let go of it, or put it in.</summary>
    public void Swing() => since = 0;

    /// <summary>Both in the space of the panel, with the plugs ahead.</summary>
    public void Show(Vector3 begins, Vector3 ends, float seconds)
    {
        Object.Active = true;
        since += seconds;
        (from.LocalPosition, to.LocalPosition) = (begins, ends);
        begins.Z += Plug;
        ends.Z += Plug;
        float far = Vector3.Distance(begins, ends), swing = Swings * MathF.Exp(-Calms * since) * MathF.Cos(since * SwingsASecond * MathF.Tau);
        var hangs = new Vector3(0, -far * Sag - swing, Stiff);
        Vector3 across = new((ends.X - begins.X) * 0.3f, 0, 0), a = begins + across + hangs, b = ends - across + hangs, last = begins;
        for (int i = 0; i < Pieces; i++)
        {
            float t = (i + 1f) / Pieces, s = 1 - t;
            Vector3 next = s * s * s * begins + 3 * s * s * t * a + 3 * s * t * t * b + t * t * t * ends, way = next - last;
            float length = way.Length();
            if (length > 1e-5f) pieces[i].SetLocalPose(last, Angles.LookAlong(way));
            pieces[i].LocalScale = new Vector3(1, 1, length * Overlap);
            last = next;
        }
    }

    public void Hide() => Object.Active = false;

    protected override void OnCreated()
    {
        (from, to) = (plug.Spawn(Object).Transform, plug.Spawn(Object).Transform);
        for (int i = 0; i < Pieces; i++) pieces[i] = piece.Spawn(Object).Transform;
    }
}
