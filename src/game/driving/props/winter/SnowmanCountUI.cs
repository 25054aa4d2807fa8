/*
 * Shows the count of fallen snowmen to a player who is driving. The counter's Updated event
 * rewrites the text and restarts sinceLast, while EveryFrame decides whether the plate is to be
 * seen.
 */
namespace Kestrum;

/// <summary>How many are down, at the wheel, once the first one is.</summary>
public sealed class SnowmanCountUI : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithAttention screens = null!;
    public Label text = null!;
    public SceneObject plate = null!;

    const float ShowsAll = 5; // seconds

    [Authored] SnowmanCounter _counter = null!;

    float sinceLast;

    protected override void OnEnabled()
    {
        _counter.Updated += Refresh;
        // Catches up with whatever changed while nobody was listening.
        Refresh();
    }

    protected override void OnDisabled() => _counter.Updated -= Refresh;

    public void EveryFrame(float seconds)
    {
        sinceLast += seconds;
        // At 3 of 10 the plate stays; at 10 of 10 it goes five seconds after the last Refresh. A
        // race, leaving the car or a taken mouse hides it, and where there is no attention object
        // the mouse counts as free.
        bool shows = _counter.countKilled > 0 && (_counter.countKilled < _counter.countTotal || sinceLast < ShowsAll) && world is { raceNow: null, player.state.flags.IsInCar: true } && screens.attention?.IsFree(Holds.Mouse) != false;
        if (plate.Active != shows) plate.Active = shows;
    }

    void Refresh()
    {
        text.Text = RLM.TranslateInsert("snowmen_down", $"{_counter.countKilled}/{_counter.countTotal}");
        sinceLast = 0;
    }
}
