namespace Kestrum;

/// <summary>A small card at the edge of the screen. The game goes on beside it.</summary>
public sealed class SponsorCard : Component, IEveryFrame
{
    const float MoveSeconds = 0.3f, Aside = 800;

    public List<string> sponsors = [];
    public Rect card = null!;

    /// <summary>Beside whoever works or drives, and in menus above the buttons.</summary>
    public Rect inPlay = null!, inMenus = null!;
    public LocalizedTextPrinter sponsor = null!, slogan = null!;
    public Image timeLeft = null!;

    Action? whenRead;
    float duration, left;
    int next;

    public bool IsShown => Object.Active;

    public void Show(float seconds, Action whenRead)
    {
        (this.whenRead, duration, left) = (whenRead, seconds, seconds);
        // Everybody has a turn before the first one comes again.
        if (next == 0) Random.Shared.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(sponsors));
        string id = sponsors[next];
        next = (next + 1) % sponsors.Count;

        Rect place = WorldState.GameMode == EGameMode.Menu ? inMenus : inPlay;
        (card.AnchorMin, card.AnchorMax, card.Pivot, card.Position) = (place.AnchorMin, place.AnchorMax, place.Pivot, place.Position);

        Object.Active = true;
        sponsor.TranslatePrintNow($"sponsor_{id}_name");
        slogan.TranslatePrintNow($"sponsor_{id}");
        Stage.Tweens.Kill(card.Object);
        card.Shift = new Vector2(Aside, 0);
        card.ShiftTo(Vector2.Zero, MoveSeconds);
    }

    public void EveryFrame(float seconds)
    {
        // Over the settings it would hide what the player came to change.
        card.Object.Active = WorldState.GameMode != EGameMode.Settings;
        if (!card.Object.Active) return;
        left -= Stage.Clock.RealFrameSeconds;
        timeLeft.Fill = Math.Clamp(left / duration, 0, 1);
        if (left > 0) return;
        Object.Active = false;
        whenRead?.Invoke();
    }
}
