namespace Kestrum;

/// <summary>
/// Who has the player's mouse, legs and eyes for a while: a screen, a talk, a machine, the seat of a car. Whoever is done
/// gives back only what he took, in whatever order they end, and what nobody holds belongs to the player.
/// </summary>
[Needs<KeyboardMouseGameInput>]
public sealed class Attention : Component
{
    readonly List<(object Who, Holds What, Component? Listener)> holders = new(4);
    Component? listener;
    Holds held;

    /// <summary>Controls on the screen, which are there while he walks. Only for a touch screen.</summary>
    [NotAuthored] public SceneObject? Fingers { get; set; }

    /// <inheritdoc cref="KeyboardMouseGameInput.Lingers"/>
    public bool Lingers { set => Walking.Lingers = value; }

    KeyboardMouseGameInput Walking => Object.Get<KeyboardMouseGameInput>()!;

    /// <summary>Nobody holds any of it.</summary>
    public bool IsFree(Holds what = Holds.Everything) => (held & what) == 0;

    /// <summary>Whoever takes again changes what he holds. Whoever takes the mouse may bring an input that listens to it meanwhile.</summary>
    public void Take(object who, Holds what, Component? listener = null)
    {
        holders.RemoveAll(holder => holder.Who.Equals(who));
        holders.Add((who, what, listener));
        Share();
    }

    /// <summary>Harmless for who holds nothing.</summary>
    public void GiveBack(object who)
    {
        if (holders.RemoveAll(holder => holder.Who.Equals(who)) > 0) Share();
    }

    protected override void OnCreated() => listener = Walking;

    void Share()
    {
        held = 0;
        Component? now = Walking;
        foreach ((_, Holds what, Component? brought) in holders)
        {
            held |= what;
            if ((what & Holds.Mouse) != 0) now = brought;
        }
        if (now == listener) return;
        listener?.Enabled = false;
        now?.Enabled = true;
        listener = now;
        if (Fingers.IsAlive()) Fingers.Active = now == Walking;
    }
}
