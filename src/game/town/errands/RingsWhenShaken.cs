namespace Kestrum;

/// <summary>A bell does not care who carries it: in a hand, in a trunk or through the air, each jolt is heard.</summary>
public sealed class RingsWhenShaken : Component, IEveryFrame
{
    const float Looks = 0.1f, Soft = 1.6f, Hard = 7, Softest = 0.25f, Rests = 0.5f;

    [MainField] public SoundID sound = null!;

    Vector3 place, way;
    float since, rests = 1; // it is put where it lies before anybody hears it

    public void EveryFrame(float seconds)
    {
        (since, rests) = (since + seconds, rests - seconds);
        if (since < Looks) return;
        Vector3 now = Transform.Position, goes = (now - place) / since;
        float jolt = Vector3.Distance(goes, way);
        (place, way, since) = (now, goes, 0);
        if (jolt < Soft || rests > 0) return;
        rests = Rests;
        SoundManager.Inst?.PlayAt(sound, now, Math.Clamp(jolt / Hard, Softest, 1));
    }
}
