namespace Kestrum;

/// <summary>The ring on the ground round a place where something can be done. It wears one color for whoever stands in it, and another for who does not.</summary>
public sealed class ColoredParticles : Component
{
    public List<Particles> particles = [];
    public Color activeColors = Color.White, passiveColors = Color.White;

    public void SetActive() => SetColors(activeColors);
    public void SetPassive() => SetColors(passiveColors);
    public void TurnOn() => Object.Active = true;
    public void TurnOff() => Object.Active = false;

    void SetColors(Color color)
    {
        foreach (Particles ring in particles) ring.Tint = color;
    }
}
