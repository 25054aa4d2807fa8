/*
 * Sells strobe lights and lays out those the player owns loose. A ware's Id is the name of its
 * EStrobeType, which Give and MakeModel parse back to spawn the light, so both ends must agree.
 * Give puts a new light into the player's hand, LayOut spawns one for each record that no light in
 * the scene carries yet, and Arrange switches on the model that is shown.
 */
namespace Kestrum;

/// <summary>Flashing lights. On the table they show what they can do.</summary>
public sealed class StrobeProvider : CarPartProvider
{
    [Handed] readonly IWithPrices world = null!;
    [Handed] readonly IWithIcons icons = null!;

    public override string Title => "select_strobe";
    public override string About => "strobes_about";
    public override IReadOnlyList<IReadOnlyList<Ware>> Wares => [[.. icons.uiDb.strobeLightIcons.Select(strobe =>
        new Ware($"{strobe.Key}", strobe.Value, RLM.Translate($"strobe_{(int)strobe.Key}"), world.economy.strobeLightCost))]];

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        // The keys are built from the type's number as in Wares, so a new type has its text
        // checked here too.
        foreach (EStrobeType type in Enum.GetValues<EStrobeType>())
            if (type != EStrobeType.None)
                RLM.CheckText(complaints, nameof(Wares), $"strobe_{(int)type}");
    }

    /// <summary>
    /// Only a plain false asks for something: without an assembler the comparison is with null, and
    /// no need is returned.
    /// </summary>
    public override Need? NeededFor(PlayerController player) =>
        player.assembler?.Strobes.PossibleToInstallMoreStrobeLights() == false ? new Need("msg_max_strobes") : null;

    public override void Give(Ware ware, PlayerController player)
    {
        if (player.assembler!.Strobes.SpawnStrobe(Enum.Parse<EStrobeType>(ware.Id), table.Position, table.Rotation) is not { } strobe) return;
        strobe.data!.isNew = true;
        player.Hands.PutIntoHand(strobe);
    }

    public override void LayOut(GlobalPlayerData owner)
    {
        var there = new List<StrobeLightView>();
        Stage.Scenes.FindAll(there);
        // Each light spawned joins the list, so the next gets another place: with 2 there, new
        // ones go to 2, then 3.
        foreach (StrobeData light in owner.looseLights)
            if (!there.Exists(one => one.data == light) && Strobes.SpawnStrobeLight(light.type, OnFloor(there.Count), Transform.Rotation) is { } strobe)
            {
                strobe.entityUID = light.UID!;
                strobe.Init(light);
                strobe.prop.SetDynamic();
                there.Add(strobe);
            }
    }

    protected override SceneObject? MakeModel(Ware ware) => Strobes.SpawnStrobeLight(Enum.Parse<EStrobeType>(ware.Id), default, Quaternion.Identity)?.Object;

    protected override void Arrange(SceneObject model)
    {
        // They stand out of the surface they are on.
        model.Transform.SetLocalPose(default, Angles.ToRotation(new Vector3(-90, 0, 0)));
        StrobeLightView strobe = model.Get<StrobeLightView>()!;
        strobe.InitAsNew(EStrobeType.None);
        var lights = new StrobeLightController();
        model.Add(lights);
        lights.AddStrobeView(strobe);
        lights.On();
    }
}
