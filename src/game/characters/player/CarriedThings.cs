namespace Kestrum;

/// <summary>
/// What the player carries reaches farther ahead than he comes near to cars and walls. So he sees it before them, with the arms
/// that hold it; and it throws no shadow, since he has none.
/// </summary>
public sealed class CarriedThings : Component, ILateFrame
{
    readonly List<MeshView> views = [], withShadow = [];
    PlayerController? player;
    Entity? shown;

    /// <summary>After whatever puts things into his hands or takes them out.</summary>
    public override int FrameOrder => -35;

    public void LateFrame(float seconds)
    {
        player ??= Object.GetUpwards<PlayerController>()!;
        Entity? held = player.state.entHeldMain;
        // Who works with it, holds it where it belongs: a canister pours behind the fender. Only at a bolt there is no room for an arm.
        bool isAtBolt = held is Wrench && player.animator is { IsWatchedFromNear: true };
        if (!held.IsAlive() || !isAtBolt && !held.Object.IsWithin(Object) || player.state.flags.IsInCar || player.animator is { IsReachingOut: true }) held = null;
        // He finds a way round the body for it, and not straight through.
        bool isBrought = held == null && player.Building.LastFitted is { heldPart.IsBrought: true };
        if (isBrought) held = player.Building.LastFitted;
        Transform? hangsOn = held == null ? null : isAtBolt || isBrought ? held.Transform : Transform;
        if (Stage.Drawing.Carried != hangsOn) Stage.Drawing.Carried = hangsOn;
        if (held == shown) return;

        Show(beforeAll: false);
        views.Clear();
        shown = held;
        if (held == null) return;
        held.Object.GetInTree(views, includeInactive: true);
        Show(beforeAll: true);
    }

    void Show(bool beforeAll)
    {
        foreach (MeshView view in views) view.IsBeforeAll = beforeAll;
        player!.animator?.handsMesh.IsBeforeAll = beforeAll;
        if (beforeAll)
            foreach (MeshView view in views)
                if (view.CastsShadow) withShadow.Add(view);
        foreach (MeshView view in withShadow) view.CastsShadow = !beforeAll;
        if (!beforeAll) withShadow.Clear();
    }
}
