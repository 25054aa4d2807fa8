namespace Kestrum;

/// <summary>Colors chosen slots of a thing's materials, without touching what others of its kind look like.</summary>
public class MeshPainter : Component
{
    /// <summary>How the names of slots begin that wear the color of the car, inside too.</summary>
    public const string Paint = "paint_";

    Color? factoryColor;
    Color? shown;
    Routine? flicking;

    public List<Data> data = [];

    /// <summary>As it left the works: what shows while the player has not chosen another.</summary>
    public void SetFactoryColor(Color color)
    {
        factoryColor = color;
        ApplyColor(color);
    }

    public void ApplyColor(Color color) => Show(color);

    public void ApplyColorAndProperties(Color color, float smoothness, float metallic)
    {
        Show(color);
        foreach (Data one in data)
            foreach (string slot in one.slots)
                (one.renderer.Change(slot).Roughness, one.renderer.Change(slot).Metal) = (1 - smoothness, metallic);
    }

    public void RevertColorOverrides()
    {
        shown = factoryColor;
        foreach (Data one in data)
            foreach (string slot in one.slots)
            {
                MaterialChange change = one.renderer.Change(slot);
                (change.Color, change.Roughness, change.Metal) = (factoryColor, null, null);
            }
    }

    /// <summary>White without a slot.</summary>
    public Color GetMaterialColor() => factoryColor ?? (OwnMaterial() is { } material ? material.Color : Color.White);

    public void GetColorAndProperties(out Color color, out float smoothness, out float metallic)
    {
        Material? material = OwnMaterial();
        MaterialChange? change = data is [{ slots: [var slot, ..] } first, ..] ? first.renderer.Change(slot) : null;
        color = shown ?? GetMaterialColor();
        smoothness = 1 - (change?.Roughness ?? material?.Roughness ?? 1);
        metallic = change?.Metal ?? material?.Metal ?? 0;
    }

    /// <summary>Glows up a few times, so that one sees what is meant.</summary>
    public void FlickColorAll(Color color, float flickTime, int flicksCount)
    {
        // Another one may have left it half way.
        flicking?.Stop();
        Tint(shown ?? GetMaterialColor());
        flicking = StartRoutine(Flicking(color, flickTime, flicksCount));
    }

    IEnumerator<Wait> Flicking(Color color, float flickTime, int flicksCount)
    {
        Color usual = shown ?? GetMaterialColor();
        for (int i = 0; i < flicksCount; i++)
            for (float time = 0; time < flickTime * 1.75f; time += Stage.Clock.FrameSeconds)
            {
                float share = time < flickTime / 2 ? time / (flickTime / 2) : 1 - (time - flickTime / 2) / (flickTime * 1.25f);
                Tint(Color.Mix(usual, color, share));
                yield return Wait.Frame;
            }
        Tint(usual);
    }

    void Show(Color color)
    {
        flicking?.Stop();
        shown = color;
        Tint(color);
    }

    void Tint(Color color)
    {
        foreach (Data one in data)
            foreach (string slot in one.slots)
                one.renderer.Change(slot).Color = color;
    }

    Material? OwnMaterial()
    {
        if (data is not [{ slots: [var name, ..] } first, ..] || first.renderer.Mesh is not { } mesh) return null;
        foreach (MeshSlot slot in mesh.Slots)
            if (slot.Name == name)
                return slot.Material;
        return null;
    }

    [Authored]
    public sealed class Data
    {
        public MeshView renderer = null!;
        public List<string> slots = [];
    }
}
