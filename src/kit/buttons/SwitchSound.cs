namespace Kestrum;

/// <summary>Lets tabs, drawers and switches be heard, as buttons are.</summary>
[Needs<Toggle>]
public sealed class SwitchSound : Component
{
    protected override void OnEnabled() => Object.Get<Toggle>()!.Changed.Add(Play);
    protected override void OnDisabled() => Object.Get<Toggle>()!.Changed.Remove(Play);

    void Play(bool isOn)
    {
        // Of several, the one that goes off leaves the word to the one that comes on.
        if (isOn || Object.GetUpwards<Choice>() == null) SoundManager.Inst?.Play(SoundManager.Inst.Clips?.ui_click_categoty, loop: false);
    }
}
