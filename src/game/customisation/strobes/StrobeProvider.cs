namespace Kestrum;

/// <summary>Flashing lights. On the table they show what they can do.</summary>
public sealed class StrobeProvider : CarPartProvider
{
    public override string Title => "select_strobe";
    public override string About => "strobes_about";
    public override IReadOnlyList<IReadOnlyList<Ware>> Wares => [[.. GameWorld.Self.uiDb.strobeLightIcons.Select(strobe =>
        new Ware($"{strobe.Key}", strobe.Value, RLM.Translate($"strobe_{(int)strobe.Key}"), GameWorld.Self.economy.strobeLightCost))]];

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        foreach (EStrobeType type in Enum.GetValues<EStrobeType>())
            if (type != EStrobeType.None)
                RLM.CheckText(complaints, nameof(Wares), $"strobe_{(int)type}");
    }

    protected override bool CanGive(PlayerController player)
    {
        if (player.assembler!.Strobes.PossibleToInstallMoreStrobeLights()) return true;
        PlayerController.Say("msg_max_strobes");
        return false;
    }

    protected override GenericHeldProp? MakeModel(Ware ware) => Strobes.SpawnStrobeLight(Enum.Parse<EStrobeType>(ware.Id), default, Quaternion.Identity);

    protected override void Arrange(GenericHeldProp thing)
    {
        var strobe = (StrobeLightView)thing;
        // They stand out of the surface they are on.
        strobe.Transform.SetLocalPose(default, Angles.ToRotation(new Vector3(-90, 0, 0)));
        strobe.InitAsNew(EStrobeType.None);
        StrobeLightController lights = thing.Object.Add(new StrobeLightController());
        lights.AddStrobeView(strobe);
        lights.On();
    }

    protected override GenericHeldProp? Make(Ware ware, PlayerController player) =>
        player.assembler!.Strobes.SpawnStrobe(Enum.Parse<EStrobeType>(ware.Id), Transform.Position + Vector3.UnitY, Transform.Rotation);
}
