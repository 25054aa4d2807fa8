using System.Globalization;

namespace Kestrum;

/// <summary>
/// The clock on the wall for a demo of many evenings. It goes with the game, which runs far faster than the sun, and knows in the
/// next evening how late it was in the last one.
/// </summary>
static class DemoClock
{
    const int Evening = 18;

    static string? file;
    static DateTime begun;

    static Stage Stage => Stage.Current;

    /// <summary>Of this evening. How long a busy machine loads is no part of it.</summary>
    public static double Seconds => Stage.Clock.RealSeconds - Loading;
    public static double Loading { get; set; }

    static string FileIn(string garage) => Path.Combine(garage, "demo-clock.txt");

    /// <summary>Where somebody has begun such a demo.</summary>
    public static void GoOn(string garage)
    {
        if (File.Exists(FileIn(garage))) Run(garage, DateTime.Parse(File.ReadAllText(FileIn(garage)), CultureInfo.InvariantCulture));
    }

    public static void Start(string garage)
    {
        if (file == null) Run(garage, DateTime.Today.AddHours(Evening));
    }

    /// <summary>The game is ended and started again a day later.</summary>
    public static void Sleep()
    {
        begun = Stage.Clock.LocalTime.Date.AddDays(1).AddHours(Evening) - TimeSpan.FromSeconds(Seconds);
        Keep();
    }

    public static void Keep()
    {
        if (file != null) File.WriteAllText(file, Stage.Clock.LocalTime.ToString("s", CultureInfo.InvariantCulture));
    }

    static void Run(string garage, DateTime now)
    {
        (file, begun) = (FileIn(garage), now - TimeSpan.FromSeconds(Seconds));
        Stage.Clock.ReadLocalTime = static () => begun + TimeSpan.FromSeconds(Seconds);
    }
}
