namespace Kestrum;

/// <summary>A card beside the garage's menu: the first customer waits from the day on which a car is finished. Whoever has done one job knows where the others are.</summary>
public sealed class CustomerInvitation : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject card = null!;
    [Authored] Image face = null!;
    [Authored] Label car = null!, job = null!;

    protected override void OnEnabled()
    {
        bool waits = world is { repairOrdersData.completedOrderIndices.Count: 0, Data.gpd.tutorialData.firstCarAssembleCompleted: true };
        if (!waits || world.repairOrdersCfg.GetOrderByAbsoluteIndex(0) is not { } order) return;
        (face.Sprite, car.Text, job.Text) = (order.portrait, RLM.Translate($"{order.id}_car"), RLM.Translate(order.StepText(0)));
        card.Active = true;
    }

    protected override void OnDisabled() => card.Active = false;
}
