namespace Kestrum;

/// <summary>Nobody remembers who painted them, so each day they are another color.</summary>
public sealed class ArrowColorRandomizer : Component
{
    public List<MeshView> arrows = [];

    /// <summary>The slot of theirs that gets the color.</summary>
    public string slot = "";
    public float saturation = 0.75f, brightness = 1;

    protected override void OnStarted()
    {
        foreach (MeshView arrow in arrows)
        {
            MaterialChange change = arrow.Change(slot);
            change.Color = change.Glow = Hsv.ToColor(new Vector3(Random.Shared.NextSingle(), saturation, brightness));
        }
    }
}
