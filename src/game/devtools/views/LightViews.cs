/*
 * Switches sun shadows or reflections off for a look and puts them back later: each setter first
 * undoes what its own static collection remembers, then, for off, searches the scenes anew and
 * remembers what it changes, so an empty collection reads as on.
 */
namespace Kestrum;

/// <summary>Without shadows or reflections one sees what they cost, and what hides in them.</summary>
[Cheats("Views", "tune-glow")]
static class LightViews
{
    const float None = 0.01f;

    static readonly Dictionary<SunLight, float> ranges = [];
    static readonly List<Component> mirrors = [];

    public static bool Shadows
    {
        get => ranges.Count == 0;
        set
        {
            foreach ((SunLight sun, float range) in ranges)
                if (sun.IsAlive())
                    sun.ShadowRange = range;
            ranges.Clear();
            // The right side is read before anything is assigned, so a range of 50 goes into
            // ranges and 0.01 into the sun. As the old ranges were restored above, switching off
            // twice stores 50 again, not 0.01.
            if (!value) All<SunLight>().ForEach(static sun => (ranges[sun], sun.ShadowRange) = (sun.ShadowRange, None));
        }
    }

    public static bool Reflections
    {
        get => mirrors.Count == 0;
        set
        {
            foreach (Component mirror in mirrors)
                if (mirror.IsAlive())
                    mirror.Enabled = true;
            mirrors.Clear();
            if (value) return;
            mirrors.AddRange([.. All<ReflectionProbe>(), .. All<FloorMirror>()]);
            mirrors.ForEach(static mirror => mirror.Enabled = false);
        }
    }

    static List<T> All<T>() where T : class
    {
        List<T> found = [];
        Stage.Current.Scenes.FindAll(found);
        return found;
    }
}
