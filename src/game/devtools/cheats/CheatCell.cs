/*
 * Binds one command's caption, icon and action to whatever its template carries, a Button or a
 * Toggle. Init comes before Press, which runs the action given there.
 */
namespace Kestrum;

/// <summary>One command in the menu: a button, or a line with a switch.</summary>
public sealed class CheatCell : Component
{
    public Image icon = null!;
    public Label text = null!;

    Action act = null!;

    [NotAuthored] public Cheat? Cheat { get; private set; }

    public void Init(string written, string iconName, Action act, Cheat? cheat)
    {
        (text.Text, this.act, Cheat) = (written, act, cheat);
        icon.Sprite = Stage.Content.Asset<Sprite>($"ui/icons/{iconName}");
        Object.Get<Button>()?.Clicked.Add(Press);
        Object.Get<Toggle>()?.Changed.Add(_ => Press());
        ShowSwitch();
    }

    public void Press() => act();

    public void ShowSwitch()
    {
        // Changed runs the command, so the state is shown through SetQuietly.
        if (Cheat is { IsSwitch: true }) Object.Get<Toggle>()?.SetQuietly(Cheat.IsOn);
    }
}
