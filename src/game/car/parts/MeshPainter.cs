namespace Kestrum;

/// <summary>Colors chosen slots of a thing's materials, without touching what others of its kind look like.</summary>
public class MeshPainter : Component
{
    /// <summary>How the names of slots begin that wear the color of the car, the one of them that lies outside, below varnish, and the one on back sides.</summary>
    public const string Paint = "paint_", Outside = "paint_color", Inside = "paint_inner";

    const float DullRoughness = 0.85f;

    // As light as the outside, it would shine through the gaps between doors.
    const float LightInside = 0.85f;

    const float Deep = 0.4f, Darker = 0.18f, Fuller = 0.5f;

    Color? factoryColor;
    float? factoryMetallic;
    Color? shown;
    Routine? flicking;

    public List<Data> data = [];

    /// <summary>The slot that shines as smooth as its paint is.</summary>
    protected virtual string Varnished => Outside;

    /// <summary>As it left the works: what shows while the player has not chosen another.</summary>
    public void SetFactoryColor(Color color, float metallic)
    {
        (factoryColor, factoryMetallic) = (color, metallic);
        RevertColorOverrides();
    }

    /// <summary>For a part that was made later.</summary>
    public void MatchFactoryColor(MeshPainter other)
    {
        if (other.factoryColor is { } color) SetFactoryColor(color, other.factoryMetallic ?? 0);
    }

    public void ApplyColor(Color color) => Show(color);

    /// <summary>Smooth paint is varnished where one sees it from outside; the flakes of metallic paint are below that, and so inside too.</summary>
    public void ApplyColorAndProperties(Color color, float smoothness, float metallic)
    {
        Show(color);
        foreach (Data one in data)
        {
            foreach (string slot in one.slots) one.renderer.Change(slot).Metal = metallic;
            if (one.FindMaterial(Varnished) is not { } material) continue;
            MaterialChange change = one.renderer.Change(Varnished);
            (change.ClearCoat, change.Roughness) = (smoothness, float.Lerp(DullRoughness, material.Roughness, smoothness));
        }
    }

    public void RevertColorOverrides()
    {
        shown = factoryColor;
        foreach (Data one in data)
            foreach (string slot in one.slots)
            {
                MaterialChange change = one.renderer.Change(slot);
                (change.Color, change.ClearCoat, change.Roughness, change.Metal) = (factoryColor is { } color ? ColorOf(slot, color) : null, null, null, factoryMetallic);
            }
    }

    /// <summary>What a slot wears of a car in this color.</summary>
    public static Color ColorOf(string slot, Color car) => slot == Inside ? Color.Mix(new Color(0, 0, 0, car.A), OnMetal(car), LightInside) : OnMetal(car);

    /// <summary>Sunlight burns pale colors out to white, and with them the shape of a car: they are laid on darker and fuller than they are in the tin.</summary>
    static Color OnMetal(Color tin)
    {
        float pale = Math.Clamp((MathF.Min(tin.R, MathF.Min(tin.G, tin.B)) - Deep) / (1 - Deep), 0, 1);
        pale *= pale * (3 - 2 * pale);
        float grey = 0.3f * tin.R + 0.59f * tin.G + 0.11f * tin.B, fuller = 1 + Fuller * pale, left = 1 - Darker * pale;
        return new Color(Laid(tin.R), Laid(tin.G), Laid(tin.B), tin.A);

        float Laid(float share) => Math.Clamp((grey + (share - grey) * fuller) * left, 0, 1);
    }

    /// <summary>White without a slot.</summary>
    public Color GetMaterialColor() => factoryColor ?? FindMaterial(out _)?.Color ?? Color.White;

    public void GetColorAndProperties(out Color color, out float smoothness, out float metallic)
    {
        Material? material = FindMaterial(out MaterialChange? change);
        color = shown ?? GetMaterialColor();
        smoothness = change?.ClearCoat ?? material?.ClearCoat ?? 0;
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
                one.renderer.Change(slot).Color = ColorOf(slot, color);
    }

    /// <summary>The outside tells what the paint is like; a part that has none is taken as it is.</summary>
    Material? FindMaterial(out MaterialChange? change)
    {
        Data? worn = data.Find(static one => one.slots.Contains(Outside)) ?? data.Find(static one => one.slots.Count > 0);
        string slot = worn?.slots.Contains(Outside) == true ? Outside : worn?.slots[0] ?? "";
        change = worn?.renderer.Change(slot);
        return worn?.FindMaterial(slot);
    }

    [Authored]
    public sealed class Data
    {
        public MeshView renderer = null!;
        public List<string> slots = [];

        /// <summary>None when it does not wear that slot.</summary>
        internal Material? FindMaterial(string slot)
        {
            if (!slots.Contains(slot) || renderer.Mesh is not { } mesh) return null;
            foreach (MeshSlot one in mesh.Slots)
                if (one.Name == slot)
                    return one.Material;
            return null;
        }
    }
}
