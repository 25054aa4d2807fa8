namespace Kestrum;

/// <summary>All that lies on the screen steps back for a while, and goes on as if it were seen. Signs in the world stay.</summary>
public sealed class HiddenScreens
{
    readonly List<Canvas> hidden = [];

    public void Hide(Canvas? except = null)
    {
        Show();
        Stage.Current.Scenes.FindAll(hidden);
        hidden.RemoveAll(canvas => canvas.IsInWorld || !canvas.Enabled || canvas == except);
        foreach (Canvas canvas in hidden) canvas.Enabled = false;
    }

    public void Show()
    {
        foreach (Canvas canvas in hidden)
            if (canvas.IsAlive()) canvas.Enabled = true;
        hidden.Clear();
    }
}
