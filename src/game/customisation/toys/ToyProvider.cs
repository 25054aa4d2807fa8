namespace Kestrum;

/// <summary>Toys cost nothing: whoever drives through this town deserves company.</summary>
public sealed class ToyProvider : CarPartProvider
{
    [Handed] readonly IWithIcons world = null!;

    /// <summary>A toy that hangs does so from here, above the table.</summary>
    [Authored] float hook = 0.3f;

    bool isRead;

    public override string Title => "select_toy";
    public override string About => "toys_about";
    public override IReadOnlyList<IReadOnlyList<Ware>> Wares => [[.. world.uiDb.toyIcons.Select(toy => new Ware($"{toy.Key}", toy.Value, NameOf(toy.Key), 0))]];

    /// <summary>All at once would hold up the page that opens.</summary>
    public override void OnLookedAt()
    {
        base.OnLookedAt();
        if (isRead) return;
        isRead = true;
        Stage.Tasks.Forget(Stage.Scenes.TemplatesAsync([.. world.uiDb.toyIcons.Keys.Select(PathOf)]));
    }

    static string PathOf(EToyType type) => $"accessories/toys/{type}";

    /// <summary>The thing itself knows what it is called.</summary>
    string NameOf(EToyType type) => Stage.Content.Template(PathOf(type)).Root.Get<ToyView>() is { } toy ? RLM.TranslateName(toy.nameId) : "";

    public override void Give(Ware ware, PlayerController player)
    {
        if (player.assembler!.Toys.SpawnToy(Enum.Parse<EToyType>(ware.Id), table.Position, table.Rotation) is not { } toy) return;
        toy.ComeFromShelf();
        player.Hands.PutIntoHand(toy);
    }

    protected override SceneObject? MakeModel(Ware ware) => Toys.SpawnToyTemplate(Enum.Parse<EToyType>(ware.Id), default, Quaternion.Identity)?.Object;

    protected override void Arrange(SceneObject model) =>
        model.Transform.SetLocalPose(model.Get<ToyView>()!.toyPosType is EToySocket.Mirror or EToySocket.Airvent ? Vector3.UnitY * hook : default, Quaternion.Identity);
}
