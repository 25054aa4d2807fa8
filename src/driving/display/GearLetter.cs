namespace Kestrum;

/// <summary>A place of the lever, on the dashboard: it lights up while the lever is there, and a click puts it there.</summary>
[Needs<Button>]
public sealed class GearLetter : Component, IEveryFrame
{
    [MainField] public Gear gear;
    public Label letter = null!;
    public Color usual, chosen;

    bool? isChosen;

    static GearSelector? Lever => Quorv_SceneManager.Instance.activePlayerVehicle?.Gearbox?.Selector;

    protected override void OnEnabled() => Object.Get<Button>()!.Clicked.Add(Choose);
    protected override void OnDisabled() => Object.Get<Button>()!.Clicked.Remove(Choose);

    public void EveryFrame(float seconds)
    {
        bool now = Lever?.Position == gear;
        if (now == isChosen) return;
        isChosen = now;
        letter.Color = now ? chosen : usual;
    }

    void Choose() => Lever?.SetGear(gear);
}
