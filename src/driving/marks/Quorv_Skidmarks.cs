namespace Kestrum;

/// <summary>The marks on one kind of ground: a ring of sections, where the newest takes the place of the oldest.</summary>
[Needs<GroundMarks>]
public sealed class Quorv_Skidmarks : Component
{
    struct Section
    {
        public Vector3 pos, normal, posl, posr;
        public float intensity;
        public int lastIndex;
    }

    public int maxMarks = 1024;

    /// <summary>In metres above the ground, so that both never fight for a pixel.</summary>
    public float groundOffset = 0.02f;

    /// <summary>Between two sections, in metres squared.</summary>
    public float minDistance = 0.1f;

    Section[] skidmarks = [];
    GroundMarks view = null!;

    /// <summary>Added so far.</summary>
    public int numMarks { get; private set; }

    public void Init()
    {
        view = Object.Get<GroundMarks>()!;
        view.Most = maxMarks;
        skidmarks = new Section[maxMarks];
        Clean();
    }

    public void Clean()
    {
        numMarks = 0;
        view.Clear();
    }

    /// <summary>Goes on from the section that the last call returned, or begins anew after -1. Returns -1 where there can be no mark.</summary>
    public int AddSkidMark(Vector3 pos, Vector3 normal, float intensity, float width, int lastIndex)
    {
        if (intensity < 0 || pos == Vector3.Zero || normal == Vector3.Zero) return -1;
        // A car that slept while others went round the whole ring finds its last section gone.
        if (lastIndex <= numMarks - maxMarks || lastIndex >= numMarks) lastIndex = -1;
        // A trail fades at both ends: cut off, it looks like a plank.
        var section = new Section { pos = pos + normal * groundOffset, normal = normal, intensity = lastIndex < 0 ? 0 : MathF.Min(intensity, 1), lastIndex = lastIndex };
        if (lastIndex >= 0)
        {
            ref Section last = ref skidmarks[lastIndex % maxMarks];
            if (Vector3.DistanceSquared(section.pos, last.pos) < minDistance) return lastIndex;
            Widen(ref section, ref last, width);
        }
        int place = numMarks % maxMarks;
        view.Remove(place);
        if (lastIndex >= 0) Show(place, section, skidmarks[lastIndex % maxMarks]);
        skidmarks[place] = section;
        return numMarks++;
    }

    static void Widen(ref Section section, ref Section last, float width)
    {
        Vector3 across = Vector3.Cross(section.pos - last.pos, section.normal);
        across = across.Length() < 0.00001f ? Vector3.Zero : Vector3.Normalize(across) * (width / 2);
        (section.posl, section.posr) = (section.pos + across, section.pos - across);
        if (last.lastIndex == -1) (last.posl, last.posr) = (last.pos + across, last.pos - across);
    }

    void Show(int place, in Section section, in Section last)
    {
        // Whoever was put somewhere else has not skidded there.
        if (Vector3.DistanceSquared(section.pos, last.pos) >= 1) return;
        view.Set(place, last.posl, last.posr, section.posl, section.posr, last.intensity, 0);
        if (last.lastIndex >= 0) view.SetEnd(section.lastIndex % maxMarks, last.intensity);
    }
}
