namespace Kestrum;

/// <summary>Colors chosen slots of a thing's materials, without touching what others of its kind look like.</summary>
public class MeshPainter : Component
{
    /// <summary>How the names of slots begin that wear the car's color.</summary>
    public const string Paint = "paint_";

    public List<Data> data = [];

    /// <summary>Only while it is active.</summary>
    public void ApplyColor(Color color)
    {
        if (!Object.ActiveInTree) return;
        foreach (Data one in data)
            foreach (string slot in one.slots)
                one.renderer.Change(slot).Color = color;
    }

    public void ApplyColorAndProperties(Color color, float smoothness, float metallic)
    {
        foreach (Data one in data)
            foreach (string slot in one.slots)
            {
                MaterialChange change = one.renderer.Change(slot);
                (change.Color, change.Roughness, change.Metal) = (color, 1 - smoothness, metallic);
            }
    }

    [Authored]
    public sealed class Data
    {
        public MeshView renderer = null!;
        public List<string> slots = [];
    }
}
