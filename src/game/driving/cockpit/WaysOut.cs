namespace Kestrum;

/// <summary>Offers a driver who stands to get out, and one who is stuck or far out to start again from the road.</summary>
public sealed class WaysOut : Component, IEveryFrame
{
    const float Stands = 2; // km/h
    const float UntilStuck = 2; // seconds on the gas, tipped over or dented
    const float UntilWedged = 0.9f; // seconds on the gas without moving at all, beside every road or with a wheel in the air
    const float UntilTrapped = 6, Trap = 22; // seconds on the gas, metres: in an empty pool one is always turned to where it goes on, and never gets out
    const float GetsOn = 3, GotAway = 10; // metres: whoever is stuck rocks to and fro, and rolls back down the bank when he lets go
    const float StillGranted = 15; // seconds: until somebody has read an offer and found the key, his car may have rolled on
    const float FarOut = 90; // metres from the nearest place to come back to
    const float Beside = 45; // metres from there, on soft ground: half of what lies between two places, and some more
    const float Firm = 0.9f; // of asphalt's hold
    const float BeforeNose = 2.9f, Bumper = 0.5f; // metres, from the middle of a car and its wheels: whoever stands there before a wall has let go of the gas
    const float Tipped = 0.85f; // how much the roof still looks up: on no road does a car lean like that

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);

    [Handed] readonly IWithPlayer world = null!;

    public SceneObject leave = null!, backToRoad = null!;

    DesertWarpController? road;
    Regatta? regatta;
    bool isOffered;
    float stuckFor, wedgedFor, trappedFor, grantedFor;
    Vector3 stuckAt, trappedAt;

    /// <summary>On his seat, before he turns the key, he is told among the other things that his hands can do.</summary>
    PlayerController? Driver =>
        world.player is { state.flags: { IsInCar: true } flags, car: { } car } player && (!flags.CarFPSMode || car.State.engineRunning) ? player : null;

    public void Leave() => Driver?.Seat.CommandExitCar();

    public void BackToRoad()
    {
        MinimapUI? map = Stage.Scenes.FindFirst<MinimapUI>();
        if (regatta is { IsPlaying: true }) regatta.PutBack();
        else road!.WarpToNearestPoint((map?.Wish ?? map?.Objective) is { } goal && goal.IsAlive() ? goal.Position : null);
        stuckFor = wedgedFor = trappedFor = grantedFor = 0;
    }

    protected override void OnEnabled()
    {
        (road, regatta) = (Stage.Scenes.FindFirst<DesertWarpController>(), Stage.Scenes.FindFirst<Regatta>());
        stuckFor = wedgedFor = trappedFor = grantedFor = 0;
    }

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        float free = stuckFor > UntilStuck ? GotAway : GetsOn;
        if (stuckFor == 0 || (car.Transform.Position - stuckAt).XZDistance2() > free * free) (stuckAt, stuckFor) = (car.Transform.Position, 0);
        bool isOnGas = car is { engineRunning: true, throttleInput_P: > 0.3f, brakeInput_P: < 0.9f };
        bool stands = MathF.Abs(car.speed) < Stands, isAtHome = Driver?.car is { State.isInsideGarage: true };
        if (isOnGas || stands && !isAtHome && NeedsHelp(car)) stuckFor += seconds;
        wedgedFor = isOnGas && stands && (IsOnSoftGround(car) || Hangs(car)) ? wedgedFor + seconds : 0;
        if (wedgedFor > UntilWedged) stuckFor = MathF.Max(stuckFor, UntilStuck + seconds);
        if (trappedFor == 0 || (car.Transform.Position - trappedAt).XZDistance2() > Trap * Trap) (trappedAt, trappedFor) = (car.Transform.Position, 0);
        if (isOnGas) trappedFor += seconds;
        // Whoever turns round and round on a road does so for fun.
        if (trappedFor > UntilTrapped && !isOffered && Stage.Content.Asset<RoadMap>(RoadMap.File).IsOn(car.Transform.Position)) trappedFor = 0;
        Show(leave, !WorldState.IsDialogue && Driver?.car is { State.highSpeedToExit: false });
        isOffered = (stuckFor > UntilStuck || trappedFor > UntilTrapped || regatta is { IsAstray: true }) && road != null && DesertWarpController.CanHelp(car);
        bool isRacing = regatta is { IsPlaying: true };
        Show(backToRoad, isOffered && !isRacing && !WorldState.IsDialogue);
        if (regatta != null) Show(regatta.wayBack, isOffered && isRacing);
        grantedFor = isOffered ? StillGranted : grantedFor - seconds;
        if (!Quorv_InputManager.Instance.WantsBackToRoad) return;
        bool doesMore = Stage.Input.Device == InputDevice.Gamepad; // the same button
        bool isHeldUp = isOnGas && stands;
        if (isOffered || !doesMore && road != null && DesertWarpController.CanHelp(car) && (grantedFor > 0 || isHeldUp || IsOffRoad(car))) BackToRoad();
        else if (!doesMore) News.Tell("way_back_for");
    }

    bool NeedsHelp(Quorv_CarController car) => car.Transform.Up.Y < Tipped || Hangs(car) || IsAtWall(car) || road is { repairs: true } && car.Damage is { IsDented: true } || IsAway(car.Transform.Position, IsOnSoftGround(car) ? Beside : FarOut);

    /// <summary>Whoever asks there wants it, however well he gets on.</summary>
    bool IsOffRoad(Quorv_CarController car) => IsOnSoftGround(car) || IsAway(car.Transform.Position, Beside);

    bool IsAway(Vector3 place, float distance) => road?.NearestTo(place) is { } nearest && (nearest.Position - place).XZDistance2() > distance * distance;

    internal static bool IsOnSoftGround(Quorv_CarController car)
    {
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
            if (wheel is { isGrounded: true, Ground.sidewaysStiffness: < Firm })
                return true;
        return false;
    }

    bool IsAtWall(Quorv_CarController car) =>
        Stage.Physics.Ray(car.Transform.Position + Bumper * car.Transform.Up, car.Transform.Forward, BeforeNose, new HitFilter(walls, WithTriggers: false, Except: car.Object), out _);

    /// <summary>Between rocks or over an edge; on no road does a car stand so.</summary>
    static bool Hangs(Quorv_CarController car)
    {
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
            if (wheel is { WheelCollider.Enabled: true, isGrounded: false })
                return true;
        return false;
    }

    static void Show(SceneObject offer, bool on)
    {
        if (offer.Active != on) offer.Active = on;
    }
}
