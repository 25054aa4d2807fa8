/*
 * Demo verbs that move the player by car, on foot or by the map. All pairs each phrase with a
 * function from the parsed step to a routine; PlaceOn turns written coordinates into a point on
 * the ground, and Travel works the map's interface. What can't be done ends in a DemoFailure.
 */
using System.Globalization;

namespace Kestrum;

/// <summary>How a demo's player gets about in the yard: at the wheel, over its roads, or by the map to where he has been.</summary>
[DemoVerbs]
static class TravelVerbs
{
    const float LongestDrive = 900, Near = 4, UntilShown = 1, Journey = 1.5f;

    public static IEnumerable<DemoVerb> All =>
    [
        new("get in", _ => QuestVerbs.GetIn()),
        new("get out", _ => QuestVerbs.GetOut()),
        new("drive over the roads to TEXT", step => QuestVerbs.Trip().Drive(PlaceOn(step.Text), Near, static () => false)) { Patience = LongestDrive },
        new("stand at TEXT", step => new DemoPerson().StandAt(PlaceOn(step.Text) with { Y = PlayerVerbs.Player.Transform.Position.Y })) { Patience = LongestDrive },
        new("travel to WORD", step => Travel($"place_{step.Text}")),
    ];

    /// <summary>
    /// "620,440" becomes x 620 and z 440, with the height taken from the ground found there. The
    /// comma parts the two numbers, so decimals need a dot on every machine.
    /// </summary>
    static Vector3 PlaceOn(string map) =>
        map.Split(',') is [var east, var north] && DemoParking.FindGround(new Vector3(float.Parse(east, CultureInfo.InvariantCulture), 0, float.Parse(north, CultureInfo.InvariantCulture))) is { } place ? place : throw new DemoFailure($"'{map}' is no place such as 620,440");

    /// <summary>
    /// M is held over one frame so that the game sees it go down, then let go before the pins are
    /// looked up.
    /// </summary>
    static IEnumerator<Wait> Travel(string place)
    {
        Stage.Current.Input.Hold(Key.M, true);
        yield return Wait.Frame;
        Stage.Current.Input.Hold(Key.M, false);
        yield return Wait.RealSeconds(UntilShown); // the game waits for who reads the map
        MapPin pin = Stage.Current.Scenes.FindFirst<MapWarpPointsUI>()?.Pins.FirstOrDefault(pin => pin.Shown.name == place) ?? throw new DemoFailure($"there is no '{place}' on the map");
        yield return Wait.For(InterfaceVerbs.Click(pin.Object));
        if (Stage.Current.Scenes.FindFirst<MapPlaceCard>()?.Object.FindBelow("go there") is not { ActiveInTree: true } go) throw new DemoFailure($"the map does not take him to '{place}'");
        yield return Wait.For(InterfaceVerbs.Click(go));
        yield return Wait.RealSeconds(Journey);
        // The journey counts as done when the map has closed by now.
        if (Stage.Current.Scenes.FindFirst<MinimapsController>() is { IsOpen: true }) throw new DemoFailure("the map does not take him there");
    }
}
