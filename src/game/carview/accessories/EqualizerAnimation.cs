namespace Kestrum;

/// <summary>Small lights that dance to the car's music: the louder it gets, the more of their colors glow.</summary>
public sealed class EqualizerAnimation : Component, IEveryFrame
{
    const float Falls = 4;

    /// <summary>The materials of the lights, from low to loud, and how brightly they glow.</summary>
    public List<string> lights = [];
    public float brightness = 5, idleBrightness = 0.4f;

    readonly List<MaterialChange> changes = [];
    float level;

    public void EveryFrame(float seconds)
    {
        float now = 0;
        foreach (float band in InteriorSound.valuesAggegated) now = MathF.Max(now, band);
        level = MathF.Max(now, level - Falls * seconds);
        for (int i = 0; i < changes.Count; i++)
            changes[i].GlowStrength = idleBrightness + brightness * Math.Clamp(level * changes.Count - i, 0, 1);
    }

    protected override void OnCreated()
    {
        foreach (string light in lights) changes.Add(Object.Get<MeshView>()!.Change(light));
    }
}
