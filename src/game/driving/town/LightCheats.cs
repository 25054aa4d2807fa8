/*
 * Switches the scene's DayTimes by cheat to a time named like one of its children, and throws a
 * DemoFailure where the scene has no DayTimes.
 */
namespace Kestrum;

[Cheats("Town", "tune-glow")]
static class LightCheats
{
    static DayTimes? Sky => Stage.Current.Scenes.FindFirst<DayTimes>();
    static IEnumerable<string> Times => Sky?.Object.Children.Select(static time => time.Name) ?? [];

    /// <summary>Day, dusk or night.</summary>
    [Happens]
    public static void Light([OneOf(nameof(Times))] string time)
    {
        (Sky ?? throw new DemoFailure("the light never changes here")).Become(time);
        Stage.Current.Scenes.FindFirst<ReflectionProbe>()?.LookAgain();
    }
}
