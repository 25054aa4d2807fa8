namespace Kestrum;

/// <summary>Shows one stop after the other; each has its own camera. For scenes that are there to be looked at.</summary>
public sealed class Tour : Component
{
    public SceneObject Stops = null!;
    public Label Title = null!;
    public SceneObject Day = null!, Night = null!;

    int current;

    public void Next() => Show((current + 1) % Stops.Children.Count);

    public void ChangeLight() => (Day.Active, Night.Active) = (!Day.Active, Day.Active);

    protected override void OnStarted() => Show(0);

    void Show(int stop)
    {
        current = stop;
        for (int i = 0; i < Stops.Children.Count; i++) Stops.Children[i].Active = i == stop;
        Title.Text = Stops.Children[stop].Name;
    }
}
