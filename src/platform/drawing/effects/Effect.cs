namespace Kestrum.Platform;

/// <summary>Something that is drawn without a mesh: smoke, a line, a glow.</summary>
public abstract class Effect : Component
{
    /// <summary>Adds what it shows to one view.</summary>
    internal abstract void Show(QuadList list);

    protected override void OnEnabled() => Stage.Drawing.Effects.Add(this);
    protected override void OnDisabled() => Stage.Drawing.Effects.Remove(this);
}
