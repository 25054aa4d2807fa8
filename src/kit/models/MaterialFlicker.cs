/*
 * Tints the slots of each remembered model with flickColor and puts back the colours kept in
 * tinted, as the base class calls for it.
 */
namespace Kestrum;

/// <summary>Lets models flash in a colour for a moment, to say "not that".</summary>
public sealed class MaterialFlicker : ModelFlicker
{
    public Color flickColor = new(1, 0, 0);

    readonly List<(MaterialChange Change, Color? Normal)> tinted = [];

    protected override void Remember(MeshView view)
    {
        foreach (MeshSlot slot in view.Mesh!.Slots)
        {
            MaterialChange change = view.Change(slot.Name);
            // Null is kept as well, and ShowNormal writes it back, so a slot without a colour set
            // gets none.
            tinted.Add((change, change.Color));
        }
    }

    protected override void ShowFlick()
    {
        foreach ((MaterialChange change, _) in tinted) change.Color = flickColor;
    }

    protected override void ShowNormal()
    {
        foreach ((MaterialChange change, Color? normal) in tinted) change.Color = normal;
    }

    protected override void Forget() => tinted.Clear();
}
