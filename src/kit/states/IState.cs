namespace Kestrum;

/// <summary>A screen or a way of playing. It may be entered again without having been left: make both harmless to repeat.</summary>
public interface IState
{
    Task Enter(CancellationToken token);
    Task Exit(CancellationToken token);
}

public abstract class StateBase(GameStateMachine sm) : IState
{
    protected readonly GameStateMachine _sm = sm;

    public abstract Task Enter(CancellationToken token);
    public abstract Task Exit(CancellationToken token);
}
