/*
 * Passes a click on its button to the callback its owner assigned, and shows its highlight only
 * when told.
 */
namespace Kestrum;

[Needs<MyButton>]
public sealed class RateStar : Component
{
    [Authored] Image highlightImage = null!;

    public Action<RateStar>? CallbackClick;

    public void Light(bool isOn) => highlightImage.Object.Active = isOn;

    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(() => CallbackClick?.Invoke(this));
}
