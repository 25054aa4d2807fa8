namespace Kestrum;

/// <summary>What the screens of shop, gifts and goals have in common: the way back, what the player owns, and what he has just got.</summary>
public abstract class ShopScreen : Component
{
    [Authored] StatsUIUpdater owned = null!;
    [Authored] HelpOwnedUI help = null!;
    [Authored] AssemblingRewardNote gained = null!;

    public MyButton btnClose = null!;

    protected GameWorld World { get; private set; } = null!;

    public virtual void Open(GameWorld world)
    {
        World = world;
        Object.Active = true;
        owned.Init(world);
        help.Init(world);
    }

    public void Close()
    {
        btnClose.ClearAllCallbacks();
        Object.Active = false;
    }

    public void ShowGained(Reward reward) => gained.Show(reward);
    protected void ShowGained(Sprite icon, string text) => gained.Show(icon, text);
    protected void HideGained() => gained.Object.Active = false;
}

/// <summary>Leads back to where the player came from.</summary>
public abstract class ShopState<T>(GameWorld world, GameStateMachine sm, T screen) : StateBase(sm) where T : ShopScreen
{
    protected readonly GameWorld world = world;
    protected readonly T screen = screen;

    public override Task Enter(CancellationToken token)
    {
        try
        {
            screen.btnClose.AddMainCallback(Leave); // first, so that there is a way back whatever happens
            screen.Open(world);
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
        finally
        {
            WorldState.Arrive();
        }
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        screen.Close();
        return Task.CompletedTask;
    }

    void Leave()
    {
        if (WorldState.UIInputBlocked) return;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }
}
