namespace Kestrum;

/// <summary>A small card at the edge of the screen. The game goes on beside it.</summary>
public sealed class SponsorCard : Component, IEveryFrame
{
    const float MoveSeconds = 0.3f, Aside = 800;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithAttention screens = null!;

    public List<string> sponsors = [];
    public Rect card = null!;

    /// <summary>Beside whoever works or drives, in menus above the buttons, and after a race or a customer's job below what he earns.</summary>
    public Rect inPlay = null!, inMenus = null!, inResults = null!;
    public LocalizedTextPrinter sponsor = null!, slogan = null!;

    /// <summary>For who does not want to hear it after all. He gets nothing for it.</summary>
    public MyButton close = null!;

    Action<bool>? ended;
    float left;
    int next = -1;

    public bool IsShown => Object.Active;

    /// <summary>Whose turn it is.</summary>
    public string NextName => RLM.Translate($"sponsor_{Next}_name");

    /// <summary>What he would say while he reaches for his purse.</summary>
    public string NextOffer => RLM.Translate($"sponsor_{Next}_offers");

    /// <summary>Everybody has a turn before the first one comes again.</summary>
    string Next
    {
        get
        {
            if (next >= 0 && next < sponsors.Count) return sponsors[next];
            Random.Shared.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(sponsors));
            return sponsors[next = 0];
        }
    }

    public void LetNextSpeak() => next++;

    /// <summary>Name and slogan of whose turn it is, and on to the next one.</summary>
    public string NextLine()
    {
        string line = $"{NextName}: {RLM.Translate($"sponsor_{Next}")}";
        next++;
        return line;
    }

    /// <summary>Answers once: whether it was read to the end.</summary>
    public void Show(float seconds, Action<bool> ended)
    {
        (this.ended, left) = (ended, seconds);
        string id = Next;

        bool isOver = world.raceNow is { IsOver: true } || WorldState.GameMode == EGameMode.RepairOrder && screens.attention?.IsFree() == false;
        // In the shop at work the game stands still.
        bool isInMenu = WorldState.GameMode == EGameMode.Menu || !isOver && Stage.Clock.TimeScale == 0;
        Rect place = isInMenu ? inMenus : isOver ? inResults : inPlay;
        (card.AnchorMin, card.AnchorMax, card.Pivot, card.Position) = (place.AnchorMin, place.AnchorMax, place.Pivot, place.Position);

        Object.Active = true;
        close.OverrideMainCallback(() => End(wasRead: false));
        sponsor.TranslatePrintNow($"sponsor_{id}_name");
        slogan.TranslatePrintNow($"sponsor_{id}");
        Stage.Tweens.Kill(card.Object);
        card.Shift = new Vector2(Aside, 0);
        card.ShiftTo(Vector2.Zero, MoveSeconds).OnRealTime();
    }

    public void EveryFrame(float seconds)
    {
        // Over the settings it would hide what the player came to change, and who drives looks at the road.
        card.Object.Active = WorldState.GameMode != EGameMode.Settings && !IsDriving;
        if (!card.Object.Active) return;
        left -= Stage.Clock.RealFrameSeconds;
        if (left <= 0) End(wasRead: true);
    }

    /// <summary>In the shop at the wheel the car stands, and he asked for it.</summary>
    bool IsDriving => Stage.Clock.TimeScale > 0 && (world.player is { state.flags.IsInCar: true } || WorldState.GameMode == EGameMode.Racing && world.raceNow is { IsOver: false });

    void End(bool wasRead)
    {
        Object.Active = false;
        if (wasRead) next++;
        ended?.Invoke(wasRead);
    }
}
