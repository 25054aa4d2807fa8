namespace Kestrum;

/// <summary>A button of a popup that also closes it, because it leads elsewhere.</summary>
[Needs<MyButton>]
public sealed class ClosesPopup : Component
{
    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(Object.GetUpwards<PopupWidget>()!.Close);
}
