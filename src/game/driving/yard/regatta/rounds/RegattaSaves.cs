using Newtonsoft.Json;

namespace Kestrum;

/// <summary>Rounds of the regatta as codes: the player's best, and the rooms with those that friends have sent him.</summary>
[SavedAs("Kestrum.RegattaSaves")]
public sealed class RegattaSaves
{
    public const int Alone = -1;

    public string? own;

    /// <summary>From before there were rooms.</summary>
    public List<string> friends = [];
    public List<RegattaRoom> rooms = [];

    /// <summary>Where he drives: 0 is the town's, the others follow. Alone, only his own best round comes along.</summary>
    public int room;

    /// <summary>Who does not drive along for now.</summary>
    public List<string> away = [];

    /// <summary>Null where nobody can be let in, such as in the town's.</summary>
    [JsonIgnore] public RegattaRoom? Chosen => room > 0 && room <= rooms.Count ? rooms[room - 1] : null;

    public void Open(RegattaRoom opened)
    {
        rooms.Add(opened);
        room = rooms.Count;
    }

    public static RegattaSaves Of(DataService data)
    {
        RegattaSaves saves = data.GetOrLoad<RegattaSaves>();
        if (saves.friends.Count > 0)
        {
            saves.rooms.Insert(0, new RegattaRoom { rounds = saves.friends });
            saves.friends = [];
        }
        if (saves.room > saves.rooms.Count) saves.room = 0;
        return saves;
    }
}
