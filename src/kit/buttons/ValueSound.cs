namespace Kestrum;

/// <summary>Lets what a hand sets or writes bit by bit be heard: a slider, a stepper or a text field.</summary>
public sealed class ValueSound : Component
{
    protected override void OnCreated()
    {
        Object.Get<Slider>()?.Changed.Add(static _ => SoundManager.Inst?.Tick());
        Object.Get<Stepper>()?.Changed.Add(static _ => SoundManager.Inst?.Tick());
        Object.Get<InputField>()?.Changed.Add(static _ => SoundManager.Inst?.Tick());
    }
}
