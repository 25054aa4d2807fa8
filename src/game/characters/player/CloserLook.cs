namespace Kestrum;

/// <summary>Whoever puts a part on looks closely at that until it is in: from across the floor nobody sees a lamp light up, or a seat lock on its rails.</summary>
public sealed class CloserLook(PlayerController player)
{
    /// <summary>In meters: he sees it as from there, unless that takes more than such a share of the usual picture away.</summary>
    const float AsFrom = 1.3f, Narrowest = 0.6f;

    /// <summary>In seconds: to see how the car answers.</summary>
    const float Afterwards = 0.75f;

    /// <summary>The cosine of 15 degrees.</summary>
    const float StillLooks = 0.966f;
    const float ComesNearer = 11, GoesBack = 9, AsGoodAsBack = 0.01f;

    /// <summary>In meters, up and down from the middle of what he wants to see.</summary>
    static readonly float[] glimpses = [0, 0.12f, -0.12f];

    readonly PartsAsGlass glass = new();
    MainCarPart? part, seenPastDoors;
    Vector3 way;
    double until;
    float share, narrow;

    double Now => player.Stage.Clock.Seconds;

    /// <param name="seconds">Until it has arrived.</param>
    internal void At(MainCarPart fitted, float seconds)
    {
        (Vector3 eyes, way) = player.Eyes.GetRay();
        (part, until) = (fitted, Now + seconds + Afterwards);
        Vector3 place = fitted.heldPart.GetWorldInstalledAimPosition();
        narrow = Math.Clamp(AsFrom / Vector3.Distance(eyes, place), Narrowest, 1);
        if (player.Eyes.StepAside(fitted) is { } aside) player.Steps.GoAside(aside, place);
    }

    /// <summary>An open door often stands between him and the cabin that he works in.</summary>
    void LookPastDoors()
    {
        MainCarPart? goal = !player.DoMove || player.state.flags.IsInCar ? null : part ?? player.state.entLookAt switch
        {
            CarPartGhost => player.state.HeldPart,
            MainCarPart loose when PlayerBuilding.IsLoose(loose) => loose,
            _ => null,
        };
        if (goal != seenPastDoors) glass.Clear();
        seenPastDoors = goal;
        if (goal == null || player.car is not { Assembler: { } assembler } car || !assembler.Container.partsConfig.inCabin.Contains(goal.PlaceID)) return;
        Vector3 eyes = player.Eyes.GetRay().From, way = goal.heldPart.GetWorldInstalledAimPosition() - eyes;
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door is { doorType: EDoorType.Door, Flags: { IsInstalled: true, isOpen: true } } && !glass.Has(door) && IsBefore(door, eyes, way))
                glass.Add(door);
    }

    static bool IsBefore(DoorCarPart door, Vector3 eyes, Vector3 way)
    {
        if (door.Object.Get<MeshView>() is not { } panel) return false;
        foreach (float up in glimpses)
            if (panel.IsOn(eyes, way + up * Vector3.UnitY, out float far) && far < 1)
                return true;
        return false;
    }

    /// <summary>At its bolts he sees it from elsewhere.</summary>
    internal void End()
    {
        part = seenPastDoors = null;
        glass.Clear();
    }

    internal void Advance(float seconds)
    {
        LookPastDoors();
        if (part == null && share == 0) return;
        if (part != null && player.Steps.IsGoingAside)
        {
            way = player.Eyes.GetRay().Way;
            player.Eyes.StayOn(part);
        }
        if (part != null && (Now > until || player.state.HoldsSomething() || !player.DoMove || player.Legs.inputDirection != Vector2.Zero || Vector3.Dot(player.Eyes.GetRay().Way, way) < StillLooks)) part = null;
        share += ((part == null ? 0 : 1) - share) * (1 - MathF.Exp(-(part == null ? GoesBack : ComesNearer) * seconds));
        if (part == null && share < AsGoodAsBack) share = 0;
        player.camera.Narrow(1 - share * (1 - narrow));
    }
}
