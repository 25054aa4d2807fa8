/*
 * Fills the stepper with the translated names of the behaviors in the settings, in their order, so
 * that its index is also the index into that list. The names are read anew each time it is
 * enabled. A change goes to Quorv, and by name into the driving save if there is one.
 */
namespace Kestrum;

/// <summary>Picks the way of driving that all cars take on.</summary>
[Needs<Stepper>]
public sealed class Quorv_UI_SetBehaviorType : Component
{
    [Handed] readonly IWithSaves world = null!;

    protected override void OnEnabled()
    {
        Quorv_Settings settings = Quorv_Settings.Instance;
        Stepper choice = Object.Get<Stepper>()!;
        choice.Options = [.. settings.behaviorTypes.Select(type => RLM.Translate($"behavior_{type.behaviorName}"))];
        // Without an override the first entry is shown, whatever index the settings hold.
        choice.SetQuietly(settings.overrideBehavior ? settings.behaviorSelectedIndex : 0);
        choice.Changed.Add(SetBehaviorType);
    }

    protected override void OnDisabled() => Object.Get<Stepper>()!.Changed.Remove(SetBehaviorType);

    public void SetBehaviorType(int index)
    {
        Quorv.SetBehavior(index);
        // A test ground runs without a player.
        if (world.ds is { } data) DrivingSaves.Of(data).behavior = Quorv_Settings.Instance.behaviorTypes[index].behaviorName;
    }
}
