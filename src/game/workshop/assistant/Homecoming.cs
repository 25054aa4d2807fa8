namespace Kestrum;

/// <summary>What Benno sees to without being asked when the player's car is back: its dents, and what it lost on the road.</summary>
public sealed class Homecoming : Component, IEveryFrame
{
    const float SecondsToLookAtIt = 8, OnTheRoad = 20, SecondsToRead = 4;

    [Handed] readonly GameWorld world = null!;
    readonly List<string> fetched = [];
    float atHome;

    public void EveryFrame(float seconds)
    {
        bool isHome = !WorldState.WorksForCustomer && world is { IsPlayerFree: true, player: { IsInWorkshop: true, state.flags.IsInCar: false }, mainCarView.State.isInsideGarage: true };
        atHome = isHome ? atHome + seconds : 0;
        if (atHome < SecondsToLookAtIt || world.mainCarView is not { Assembler: { } assembler } car) return;
        atHome = 0;
        if (FetchParts(car, assembler) is { } found) Say(RLM.TranslateInsert("part_fetched", found));
        if (car.Quorv.Damage is not { IsDented: true } dents) return;
        dents.Repair();
        world.asmSounds?.PlaySurfaceDone(car.Transform.Position);
        Say(RLM.Translate("dents_out"));
    }

    /// <summary>Their names, for the middle of a sentence.</summary>
    string? FetchParts(CarView car, CarAssembler assembler)
    {
        Transform home = world.assemblingScene!.carSpawnPoint;
        fetched.Clear();
        foreach (UIDsContainer parts in assembler.Container.allCarParts.Values)
        {
            if (parts.current is not { Object.ActiveInTree: true, Flags: { IsInstalled: false, IsHeld: false } } part || (part.Transform.Position - home.Position).XZDistance2() < OnTheRoad * OnTheRoad) continue;
            if (assembler.Container.GetDetachedPlace(part.ID)?.Transform is not { } place) continue;
            // The places move with the car.
            part.WarpTo(home.PointToWorld(car.Transform.PointToLocal(place.Position)), home.Rotation * Quaternion.Conjugate(car.Transform.Rotation) * place.Rotation);
            fetched.Add(part.PlaceID);
        }
        return fetched.Count == 0 ? null : MissingParts.Name(fetched, most: 3);
    }

    void Say(string words) => Object.Get<NpcController>()!.Call(words, SecondsToRead);
}
