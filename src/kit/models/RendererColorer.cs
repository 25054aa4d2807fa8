/*
 * Colours a model slot by slot through its material changes, which are found by slot name; both
 * SetColor and the fade write through SetColorToIndex.
 */
namespace Kestrum;

/// <summary>Colours a model, at once or little by little.</summary>
[Needs<MeshView>]
public sealed class RendererColorer : Component
{
    MeshView View => Object.Get<MeshView>()!;

    public void SetColor(Color color)
    {
        for (int slot = 0; slot < View.Mesh!.Slots.Count; slot++) SetColorToIndex(color, slot);
    }

    public void SetColorToIndex(Color color, int index) => View.Change(View.Mesh!.Slots[index].Name).Color = color;

    public void FadeToColor(Color color, float time)
    {
        // Noted once, so each step mixes from the same start: share 0.5 is always halfway. A slot
        // whose change has no colour starts from its material's.
        Color[] start = [.. Enumerable.Range(0, View.Mesh!.Slots.Count).Select(slot => View.Change(View.Mesh.Slots[slot].Name).Color ?? View.MaterialOf(slot).Color)];
        StartRoutine(AnimationCoroutines.Over(Stage.Clock, time, share =>
        {
            for (int slot = 0; slot < start.Length; slot++) SetColorToIndex(Color.Mix(start[slot], color, share), slot);
        }));
    }
}
