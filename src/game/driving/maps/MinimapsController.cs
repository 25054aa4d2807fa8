namespace Kestrum;

/// <summary>The map of where he is: a part of it in the corner while he drives, all of it when he asks.</summary>
public sealed class MinimapsController : Component, IEveryFrame
{
    [Authored] MinimapUI miniMap = null!, fullMap = null!;
    [Authored] ERaceSceneType place;

    /// <summary>All that is seen with the full map.</summary>
    [Authored] SceneObject page = null!;
    [Authored] MyButton closeFullBtn = null!;

    /// <summary>Where he can be at once, if anywhere.</summary>
    [Authored] MapWarpPointsUI? places;

    /// <summary>For his car, wherever he has left it.</summary>
    [Authored] Template car = null!;

    /// <summary>At the wheel the pad's gets one out, unless the right stick is held down.</summary>
    [Authored] Key key, padKey;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithCar garage = null!;

    CarView? marked;

    public bool IsOpen => page.Active;

    public void OpenFullMap()
    {
        if (IsOpen || world.player is not { } player || WorldState.IsDialogue || !player.attention.IsFree(Holds.Mouse)) return;
        player.attention.Take(this, player.attention.IsFree() ? Holds.Everything : Holds.Mouse);
        Stage.Clock.Pause(this); // nobody reads and steers
        page.Active = true;
        if (garage.mainCarView is { } own && own != marked) fullMap.AddPerson(car, (marked = own).Transform);
        fullMap.SetPlayer(Who(player));
        places?.Show();
        SoundManager.Inst?.Slide();
    }

    public void PointToGate(Transform? gate) => miniMap.NextGate = fullMap.NextGate = gate;

    public void CloseFullMap()
    {
        if (!IsOpen) return;
        page.Active = false;
        Stage.Clock.GoOn(this);
        SoundManager.Inst?.Slide();
        if (world.player is { } player) player.attention.GiveBack(this);
    }

    public void EveryFrame(float seconds)
    {
        if (world is not { player: { } player }) return;
        bool drives = player is { state.flags.IsInCar: true, car: not null };
        ShowCorner(player, drives && !IsOpen && !WorldState.IsDialogue && world.raceNow == null);
        if (!Stage.Input.WasPressed(key) && !Stage.Input.WasPressed(padKey)) return;
        if (IsOpen) CloseFullMap();
        else OpenFullMap();
    }

    protected override void OnStarted()
    {
        closeFullBtn.AddMainCallback(CloseFullMap);
        miniMap.SetDataForScene(place);
        fullMap.SetDataForScene(place);
        if (places == null) return;
        places.OnTeleportRequested += CloseFullMap;
        places.OnWished += wish =>
        {
            miniMap.Wish = fullMap.Wish = wish;
            CloseFullMap();
        };
    }

    protected override void OnDisabled() => CloseFullMap();

    static Transform Who(PlayerController player) => player is { state.flags.IsInCar: true, car: { } car } ? car.Transform : player.Transform;

    void ShowCorner(PlayerController player, bool isShown)
    {
        if (miniMap.Object.Active == isShown) return;
        miniMap.Object.Active = isShown;
        if (isShown) miniMap.SetPlayer(Who(player));
    }
}
