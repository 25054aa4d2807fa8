using System.Text;

namespace Kestrum;

/// <summary>
/// Shows on a map where everybody is: in the corner with signs that move, on the whole map as names below the places where one
/// finds them.
/// </summary>
public sealed class PeopleOnMap : Component, IEveryFrame
{
    const float SecondsBetweenLooks = 1, AtPlace = 90; // metres

    [Handed] readonly IWithPeople world = null!;
    [Authored] MinimapUI map = null!;
    [Authored] Template sign = null!;

    /// <summary>Without them, everybody has a sign.</summary>
    [Authored] MapWarpPointsUI? places;

    readonly List<NpcController> shown = new(16);
    readonly StringBuilder names = new();
    float untilLook;

    protected override void OnEnabled() => untilLook = 0;

    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = SecondsBetweenLooks;
        foreach (NpcController person in world.npcs)
            if (person.IsAlive() && !shown.Contains(person) && (places == null || PinOf(person) == null))
            {
                shown.Add(person);
                map.AddPerson(sign, person.Transform);
            }
        if (places != null) Name(world.npcs);
    }

    void Name(List<NpcController> people)
    {
        foreach (MapPin pin in places!.Pins)
        {
            names.Clear();
            foreach (NpcController person in people)
                if (person.IsAlive() && person.Object.ActiveInTree && !shown.Contains(person) && PinOf(person) == pin)
                    names.Append(names.Length > 0 ? "\n" : "").Append(RLM.Translate(person.ShownName));
            pin.ShowPeople(names.ToString());
        }
    }

    /// <summary>The nearest place, if he is there at all.</summary>
    MapPin? PinOf(NpcController person)
    {
        MapPin? nearest = null;
        float least = AtPlace * AtPlace;
        foreach (MapPin pin in places!.Pins)
            if ((pin.Shown.Place - person.Transform.Position).XZDistance2() is var far && far < least)
                (nearest, least) = (pin, far);
        return nearest;
    }
}
