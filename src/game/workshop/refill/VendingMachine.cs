namespace Kestrum;

/// <summary>Gives soda: whoever knows the sponsors hears who pays for it while one has time, and the next can needs time to get cold.</summary>
public sealed class VendingMachine : Usable, IEveryFrame
{
    const string Soda = "get_fuel";
    const float PushOut = 1.2f, SecondsToRead = 3;

    public int sodaAmount = 10;

    /// <summary>In seconds.</summary>
    public float cooldownDuration = 600, flickerDelay = 0.08f;
    public int flicksAmount = 6;
    public Template sodaCan = null!;
    public Transform spawnPoint = null!;

    /// <summary>The lit picture, which flickers when there is nothing to be had.</summary>
    public SceneObject front = null!;
    public SoundID? works;

    /// <summary>How many cans there are, or how long the next one takes.</summary>
    public Label? cooldownText;

    Routine? flickerRoutine;
    double lastUseTime = double.NegativeInfinity;
    int shown = -1;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override Need? NeededFor(PlayerController player) =>
        sodaAmount <= 0 ? new Need("msg_soda_sold_out") : Stage.Clock.Seconds < lastUseTime + cooldownDuration ? new Need("msg_soda_not_cold") : null;

    public override void OnRefused() => Flick();

    public override void Use(PlayerController player)
    {
        bool isGiven = !Sponsors.OfferThemselves && !Sponsors.HavePromised(Soda);
        if (isGiven) GiveSoda();
        if (isGiven || Sponsors.Ask(Soda, this, GiveSoda)) lastUseTime = Stage.Clock.Seconds;
        else Flick();
    }

    public void EveryFrame(float seconds)
    {
        if (cooldownText == null) return;
        int left = (int)Math.Ceiling(Math.Max(lastUseTime + cooldownDuration - Stage.Clock.Seconds, 0)), now = left > 0 ? left : -2 - sodaAmount;
        if (now == shown) return;
        shown = now;
        cooldownText.Text = left > 0 ? $"{left / 60:00}:{left % 60:00}" : $"{sodaAmount}";
    }

    void GiveSoda()
    {
        sodaAmount--;
        SoundManager.Inst?.PlayAt(works, spawnPoint.Position);
        SodaCan can = sodaCan.Spawn<SodaCan>()!;
        can.prop.SetDynamic();
        can.prop.WarpTo(spawnPoint.Position);
        can.prop.rb!.Velocity = Transform.Forward * PushOut;
        // Below where he looks, and only as long as he stands there.
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Say("msg_soda_fell", SecondsToRead);
    }

    void Flick()
    {
        if (flickerRoutine is not { IsRunning: true }) flickerRoutine = StartRoutine(Flicker());
    }

    IEnumerator<Wait> Flicker()
    {
        for (int i = 0; i < flicksAmount; i++)
        {
            front.Active = !front.Active;
            yield return Wait.Seconds(flickerDelay);
        }
        front.Active = true;
    }
}
