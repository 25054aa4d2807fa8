namespace Kestrum;

/// <summary>Follows the dot in the middle of the screen, and marks what he means by it.</summary>
public sealed class PlayerEyes(PlayerController player)
{
    /// <summary>By the clock: on a slow machine each frame needs a look, or a key finds nothing that he already sees.</summary>
    internal const float SecondsBetweenLooks = 0.06f;
    const float DistanceDirtyFlagMinDistance = 0.2f;

    /// <summary>In meters: as long as the workshop.</summary>
    const float AcrossRoom = 12;

    // The cosine of 8 degrees, and half a step.
    const float SameWay = 0.99f, SamePlace = 0.5f;

    readonly Intent intent = new(player);

    MainCarPart? fitted;
    Collider? fittedCollider;
    Vector3 fittedFrom, fittedWay;
    (Entity Entity, Hit Hit)? inPicture;
    bool prevCastMissed;
    float lastNotifiedDistance;

    /// <summary>From the eyes through the dot in the middle of the screen.</summary>
    public (Vector3 From, Vector3 Way) GetRay() =>
        player.IsComingBack ? (player.camera.eyes.Transform.Position, player.camera.eyes.Transform.Forward) : player.camera.fpsCamera.RayAt(player.Stage.Drawing.ScreenSize / 2);

    /// <summary>What the dot touches, looking that way from there.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsAt(Vector3 from, Vector3 way) => intent.sight.Find(from, way);

    /// <summary>The same for whoever only almost points at it.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsMeantAt(Vector3 from, Vector3 way) => intent.Find(from, way);

    /// <summary>The machine over there, for whoever looks round in the workshop and wonders what it is.</summary>
    public Usable? FindAcrossRoom()
    {
        if (player.state.entLookAt != null || player.state.flags.IsInCar || player.state.HoldsSomething() || !player.IsInWorkshop) return null;
        (Vector3 from, Vector3 way) = player.state.lastRay;
        return player.Stage.Physics.Ray(from, way, AcrossRoom, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), out Hit hit)
            && hit.Object.GetUpwards<Usable>() is { MainNow: not null } machine ? machine : null;
    }

    /// <summary>A key is heard one picture after it went down. Whoever has just turned on meant what was marked until then, if there was anything to do with it.</summary>
    internal void GoBackToPicture()
    {
        if (inPicture is not { } meant || !meant.Entity.IsAlive() || !meant.Entity.Object.ActiveInTree || meant.Entity == player.state.entHeldMain) return;
        (Entity? now, Hit hit) = (player.state.entLookAt, player.state.LastObjectRaycastHit);
        LookAt(meant.Entity, meant.Hit);
        if (now != null && player.state is { mainCommand: ECommand.None, otherCommand: ECommand.None or ECommand.Drop }) LookAt(now, hit);

        void LookAt(Entity entity, Hit there)
        {
            OnHitEntity(there, entity);
            player.DefineCommands();
        }
    }

    /// <summary>By now he sees what is marked.</summary>
    internal void NotePicture() => inPicture = null;

    internal void RayCast()
    {
        Entity? before = player.state.entLookAt;
        Hit hit = player.state.LastObjectRaycastHit;
        Look();
        inPicture = before != null && before != player.state.entLookAt ? (before, hit) : null;
    }

    void Look()
    {
        (Vector3 from, Vector3 way) = player.state.lastRay = GetRay();
        if ((WhatHeFitted(from, way) ?? WhatIsMeantAt(from, way)) is { } seen) OnHitEntity(seen.Hit, seen.Entity!);
        else HandleMiss();
    }

    /// <summary>It may have snapped in from far beside the dot, and its bolts come next. Above what he has just loaded, the lid does.</summary>
    internal void StayOn(MainCarPart part)
    {
        (fitted, fittedCollider) = (part, part.Object.GetInTree<Collider>(includeInactive: true));
        (fittedFrom, fittedWay) = GetRay();
    }

    /// <summary>Until it is tight, or he looks or walks elsewhere.</summary>
    (Hit Hit, Entity? Entity)? WhatHeFitted(Vector3 from, Vector3 way)
    {
        if (fitted == null) return null;
        if (fitted.IsAlive() && fittedCollider != null && (PlayerBuilding.IsLoose(fitted) || fitted == player.car?.Doors.TrunkDoor) && player.state.HeldPart == null && Vector3.Dot(way, fittedWay) > SameWay && Vector3.DistanceSquared(from, fittedFrom) < SamePlace * SamePlace)
            return (new Hit(fittedCollider, fitted.Transform.Position, -way, Math.Min(Vector3.Distance(from, fitted.Transform.Position), player.config.InteractDistance)), fitted);
        fitted = null;
        return null;
    }

    void OnHitEntity(Hit hit, Entity entity)
    {
        UpdatedLookAt(entity);
        prevCastMissed = false;
        (player.state.LastRayCastedObject, player.state.LastObjectRaycastHit, player.state.DistanceToCastedObject) = (hit.Object, hit, hit.Distance);
        if (MathF.Abs(lastNotifiedDistance - hit.Distance) <= DistanceDirtyFlagMinDistance) return;
        player.state.lookDistanceDirty = true;
        lastNotifiedDistance = hit.Distance;
    }

    /// <summary>Nothing is marked for him any longer, until he looks again.</summary>
    public void LookAway() => HandleMiss();

    void HandleMiss()
    {
        if (prevCastMissed) return;
        prevCastMissed = true;
        player.state.Reset();
        player.state.DistanceToCastedObject = float.MaxValue;
        UpdatedLookAt(null);
    }

    void UpdatedLookAt(Entity? entity)
    {
        if (entity == player.state.entLookAt) return;
        player.state.lookAtDirty = true;
        if (player.state.entLookAt.IsAlive()) SetHighlight(player.state.entLookAt, false);
        player.state.entLookAt = entity;
        if (entity != null && !player.state.flags.IsInCar) SetHighlight(entity, true);
    }

    void SetHighlight(Entity entity, bool on)
    {
        on &= !player.world.Data.gpd.disableOutlines;
        if (entity is MainCarPart part)
        {
            // Whoever works on a surface wants to see that.
            if (on && player.state.entHeldMain is not PaintInstrument) part.HoverOn();
            else part.HoverOff();
        }
        else if (on) entity.OnLookedAt();
        else entity.OnLookedAway();
    }

    internal bool IsAcrossCar(MainCarPart? part, Vector3 from, Vector3 place, float beyond = 0) => intent.sight.IsAcrossCar(part, from, place, beyond);

    internal static bool IsGhostOf(MainCarPart held, CarPartGhost ghost) =>
        !held.Flags.broken && (ghost.originalCarPart == held || ghost.originalCarPart.ID == held.ID && ghost.originalCarPart.PlaceID == held.PlaceID);
}
