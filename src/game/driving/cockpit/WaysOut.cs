namespace Kestrum;

/// <summary>Offers a driver who stands to get out, and one who is stuck or far out to start again from the road.</summary>
public sealed class WaysOut : Component, IEveryFrame
{
    const float Stands = 2; // km/h
    const float UntilStuck = 2; // seconds on the gas, tipped over or dented
    const float GetsOn = 3, GotAway = 10; // metres: whoever is stuck rocks to and fro, and rolls back down the bank when he lets go
    const float FarOut = 90; // metres from the nearest place to come back to
    const float Tipped = 0.85f; // how much the roof still looks up: on no road does a car lean like that

    [Handed] readonly IWithPlayer world = null!;

    public SceneObject leave = null!, backToRoad = null!;

    DesertWarpController? road;
    float stuckFor;
    Vector3 stuckAt;

    /// <summary>On his seat, before he turns the key, he is told among the other things that his hands can do.</summary>
    PlayerController? Driver =>
        world.player is { state.flags: { IsInCar: true } flags, car: { } car } player && (!flags.CarFPSMode || car.State.engineRunning) ? player : null;

    public void Leave() => Driver?.Seat.CommandExitCar();

    public void BackToRoad()
    {
        road!.WarpToNearestPoint(Stage.Scenes.FindFirst<MinimapUI>()?.Objective is { } goal && goal.IsAlive() ? goal.Position : null);
        stuckFor = 0;
    }

    protected override void OnEnabled()
    {
        road = Stage.Scenes.FindFirst<DesertWarpController>();
        stuckFor = 0;
    }

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        float free = stuckFor > UntilStuck ? GotAway : GetsOn;
        if (stuckFor == 0 || (car.Transform.Position - stuckAt).XZDistance2() > free * free) (stuckAt, stuckFor) = (car.Transform.Position, 0);
        if (car is { engineRunning: true, throttleInput_P: > 0.5f, brakeInput_P: < 0.9f } || MathF.Abs(car.speed) < Stands && NeedsHelp(car)) stuckFor += seconds;
        Show(leave, Driver?.car is { State.highSpeedToExit: false });
        Show(backToRoad, stuckFor > UntilStuck && road != null && DesertWarpController.CanHelp(car));
        if (!Quorv_InputManager.Instance.WantsBackToRoad) return;
        if (backToRoad.Active) BackToRoad();
        else if (Stage.Input.Device != InputDevice.Gamepad) News.Tell("way_back_for"); // on a pad the same button does more
    }

    bool NeedsHelp(Quorv_CarController car) => car.Transform.Up.Y < Tipped || road is { repairs: true } && car.Damage is { IsDented: true } || IsFarOut(car.Transform.Position);
    bool IsFarOut(Vector3 place) => road?.NearestTo(place) is { } nearest && (nearest.Position - place).XZDistance2() > FarOut * FarOut;

    static void Show(SceneObject offer, bool on)
    {
        if (offer.Active != on) offer.Active = on;
    }
}
