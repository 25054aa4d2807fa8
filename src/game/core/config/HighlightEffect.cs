namespace Kestrum;

/// <summary>The line round a thing that the player can handle, in one of the kinds of <see cref="HighlightConfiguration"/>.</summary>
public sealed class HighlightEffect : Component
{
    Outline? line;

    public HighlightProfile? profile { get; private set; }

    public bool highlighted
    {
        get => line is { Enabled: true };
        set
        {
            if (!value && line == null) return;
            line ??= Object.GetOrAdd<Outline>();
            line.Enabled = value;
            Show();
        }
    }

    /// <summary>Takes over what it says now: a profile may be recolored for the next one.</summary>
    public void ProfileLoad(HighlightProfile? loaded)
    {
        profile = loaded;
        Show();
    }

    void Show()
    {
        if (line == null || profile == null) return;
        (line.Color, line.Width, line.ThroughWalls) = (profile.color, profile.width, profile.throughWalls);
    }
}
