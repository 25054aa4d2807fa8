namespace Kestrum;

/// <summary>The signs by which kinds of races and places are known everywhere.</summary>
public sealed class RaceLooks : Asset
{
    public Dictionary<ERaceType, Sprite> Icons = [];

    /// <summary>For the first place, the second and the third.</summary>
    public List<Sprite> Medals = [];
    public List<Color> Metals = [];

    public string NameOf(ERaceType type) => type switch
    {
        ERaceType.LapRace => "race_type_lap",
        ERaceType.DragRace => "race_type_drag",
        ERaceType.TimeRace => "race_type_time",
        _ => "race_type_sprint",
    };

    /// <summary>For a place from 1 to 3.</summary>
    public (Sprite Medal, Color Metal) MedalOf(int place) => (Medals[place - 1], Metals[place - 1]);

    public (Sprite Medal, Color Metal) MedalOf(RaceData saved) => MedalOf(Math.Max(saved.bestPlace, 1));
}
