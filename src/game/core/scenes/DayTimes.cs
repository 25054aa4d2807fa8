namespace Kestrum;

/// <summary>In which light a place lies. Each child holds sky and lamps of one time of the day and is called by it.</summary>
public sealed class DayTimes : Component, IChecked
{
    [MainField] public string now = "day";

    public void Check(Complaints complaints)
    {
        if (Object.Children.All(time => time.Name != now)) complaints.Add("now", $"there is no '{now}' here; use one of: {string.Join(", ", Object.Children.Select(time => time.Name))}");
    }

    /// <summary>In minutes. The sun stands still, so nobody's clock goes much further than it.</summary>
    const int LongestStay = 40;

    /// <summary>What a clock shows when one arrives.</summary>
    public Dictionary<string, float> hours = [];

    readonly Dictionary<Sky, float> hazes = [];
    double since;
    float hoursGone;

    /// <summary>Drivers switch their lights on.</summary>
    public bool IsDark => now != "day";

    /// <summary>By the clock, since midnight.</summary>
    public int Minutes => (int)((hours.GetValueOrDefault(now) + hoursGone) * 60) + (int)Math.Min((Stage.Clock.Seconds - since) / 60, LongestStay);

    /// <summary>What holds sky and lamps at this time.</summary>
    public SceneObject? Now => Object.FindBelow(now);

    /// <summary>How far one usually sees under that sky, whatever the weather does to it.</summary>
    public float HazeOf(Sky sky) => hazes.TryGetValue(sky, out float usual) ? usual : hazes[sky] = sky.HazeDistance;

    /// <param name="hoursGone">Since that light began.</param>
    public void Become(string time, float hoursGone = 0)
    {
        (now, since, this.hoursGone) = (time, Stage.Clock.Seconds, hoursGone);
        foreach (SceneObject child in Object.Children) child.Active = child.Name == now;
    }

    protected override void OnCreated() => Become(now);
}
