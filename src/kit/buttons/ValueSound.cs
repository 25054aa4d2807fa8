namespace Kestrum;

/// <summary>Lets what a hand sets or writes bit by bit be heard: a slider, a choice or a text field.</summary>
public sealed class ValueSound : Component
{
    protected override void OnCreated()
    {
        Object.Get<Slider>()?.Changed.Add(static _ => SoundManager.Inst?.Tick());
        Object.Get<OptionControl>()?.Changed.Add(static _ => SoundManager.Inst?.Tick());
        Object.Get<DropDown>()?.Opened += static () => SoundManager.Inst?.Tick();
        if (Object.Get<InputField>() is not { } field) return;
        field.Changed.Add(_ =>
        {
            // What a screen writes into it by itself is no deed of a hand.
            if (Stage.Interface.Focus.Control == field || field.IsLent) SoundManager.Inst?.Tick();
        });
    }
}
