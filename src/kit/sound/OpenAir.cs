namespace Kestrum;

/// <summary>The air around a house: as loud as it is under the open sky, faint within the walls.</summary>
public sealed class OpenAir : Component, ILateFrame
{
    const float FadeWay = 2.5f;

    [MainField] public SoundSource air = null!;

    /// <summary>Corners of the house, from this object.</summary>
    public Vector3 from, to;

    /// <summary>What is left of it inside.</summary>
    public float inside = 0.3f;

    float volume;

    protected override void OnStarted() => volume = air.Volume;

    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } ears) return;
        Vector3 place = Transform.PointToLocal(ears.Transform.Position);
        float away = Vector3.Distance(place, Vector3.Clamp(place, from, to));
        air.Volume = volume * (inside + (1 - inside) * Math.Clamp(away / FadeWay, 0, 1));
    }
}
