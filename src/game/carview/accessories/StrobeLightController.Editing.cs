namespace Kestrum;

/// <summary>While the player chooses colors and times, his lights flash with what he tries. It is theirs once he applies it.</summary>
public sealed partial class StrobeLightController
{
    /// <summary>In the order in which they were stuck on; none past the end.</summary>
    public StrobeLightView? GetStrobe(int index) => index >= 0 && index < strobes.Count ? strobes[index] : null;

    public void CacheAllStrobeSettingsAndSetPreview()
    {
        foreach (StrobeLightView strobe in strobes) strobe.BeginPreview();
        On();
    }

    /// <summary>Only this one flashes.</summary>
    public void IgnoreAllExcept(StrobeLightView view)
    {
        foreach (StrobeLightView strobe in strobes)
        {
            strobe.ignored = strobe != view;
            if (strobe.ignored) strobe.Rest();
            else if (isActive) strobe.Begin();
        }
        PlaceLamp(view);
    }

    /// <summary>Main is the right side, and the only one of lights with one side.</summary>
    public void SetColor(StrobeLightView view, Color color, bool main)
    {
        StrobeSettings settings = view.Settings;
        if (main) (settings.colorMain, settings.hasColorOverrideMain) = (color, true);
        else (settings.colorOther, settings.hasColorOverrideOther) = (color, true);
    }

    public void StopPreviewMode(bool applyChanges)
    {
        foreach (StrobeLightView strobe in strobes) strobe.EndPreview(applyChanges);
    }

    public void StopEdit()
    {
        foreach (StrobeLightView strobe in strobes) strobe.ignored = false;
        Off();
        if (HasStrobes()) PlaceLamp(strobes[0]);
    }
}
