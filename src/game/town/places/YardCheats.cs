namespace Kestrum;

/// <summary>For who does not want to drive there first. Places are meters east and north, as on the yard's map.</summary>
[Cheats("Places", "map-pin")]
sealed class YardCheats(GameWorld world)
{
    const float FromAbove = 80;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    static Stage Stage => Stage.Current;

    [Icon("map-player")]
    public void StandAt(float east = 620, float north = 432, float facing = 0) =>
        PlayerVerbs.Player.SetPoint(GroundAt(east, north), Angles.ToRotation(new Vector3(0, facing, 0)));

    [Icon("map-car")]
    public void CarAt(float east = 620, float north = 445, float facing = 0)
    {
        CarView car = world.mainCarView ?? throw new DemoFailure("there is no car here");
        Quorv.PutDown(car.Quorv, GroundAt(east, north), Angles.ToRotation(new Vector3(0, facing, 0)));
    }

    [Icon("map-car")]
    public void CarOnItsRoof()
    {
        Quorv_CarController car = Quorv_SceneManager.Instance.activePlayerVehicle ?? throw new DemoFailure("nobody drives here");
        Quorv.Transport(car, car.Transform.Position + 1.6f * Vector3.UnitY, car.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI));
    }

    /// <summary>He has been there, so the map takes him there again.</summary>
    [Icon("map-pin"), Owned] public void KnownPlace(string place = "place_pier") => PlacesSeen.Of(world.ds).places.Add(place);

    [Icon("liquid-washing-fluid")]
    public void Rain() => (Stage.Scenes.FindFirst<SluiceRain>(includeInactive: true) ?? throw new DemoFailure("there is no sluice here")).Begin();

    /// <summary>As if the cake had been shaken so often already.</summary>
    [Icon("quest-fragile")]
    public void Bumps(int count = 9) => (Stage.Scenes.FindFirst<CarefulDriveUI>() ?? throw new DemoFailure("nobody drives here")).Shake(count);

    /// <summary>From 0 to 1.</summary>
    [Icon("liquid-fuel")]
    public void FuelLevel(float share = 0.1f) => (world.mainCarView?.Tanks.tankFuel ?? throw new DemoFailure("there is no tank here")).SetAmount01(share);

    /// <summary>As quests do it; for looking at its things.</summary>
    [Icon("quest-active")]
    public void QuestThings([OneOf(nameof(Logics))] string logic) => Stage.Content.Template($"logic/{logic}").Spawn<Logic>()!.StartLogic();

    static IEnumerable<string> Logics => Enumerable.Range(1, 9).Select(static number => $"Quest{number}Logic");

    static Vector3 GroundAt(float east, float north)
    {
        Vector3 above = new(east + 0.013f, FromAbove, north + 0.017f); // a ray right down a seam of the ground finds none
        return Stage.Physics.Ray(above, -Vector3.UnitY, 2 * FromAbove, ground, out Hit hit) ? hit.Point : throw new DemoFailure($"there is no ground at {east}, {north}");
    }
}
