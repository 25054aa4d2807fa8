/*
 * Keeps states by their tags and remembers which covers which, as a stack of layers that each hold
 * a stack of states. Entering and going back change the stacks at once and only then start a task
 * that calls Exit and Enter, so GetCurrentState may name a state that has not been entered yet.
 * Each such change takes a new token through Renew, which cancels the task before it. States have
 * to be registered before they can be entered.
 */
using System.Text;

namespace Kestrum;

/// <summary>
/// The states of one scene, in layers: a new layer covers what was there, a state on the same layer stands on top of the
/// one before. Going back enters what was below anew. A new change calls off the one that is still under way.
/// </summary>
public sealed class GameStateMachine : Component
{
    readonly Dictionary<string, IState> _statesMap = new(8);
    readonly Stack<Layer> _layers = new(4);
    CancellationTokenSource? _token;
    Layer? _currentLayer;

    /// <summary>On top of the newest layer.</summary>
    public IState? GetCurrentState => _layers.TryPeek(out Layer? layer) ? layer.GetTopMost() : null;

    public void RegisterState(IState state) => RegisterState(state, state.GetType().Name);

    public void RegisterState(IState state, string tag)
    {
        // The first state under a tag stays; a second one is logged and not taken.
        if (!_statesMap.TryAdd(tag, state)) Stage.Log.Error($"Already registered state with tag: {tag}");
    }

    public bool HasState(string tag) => _statesMap.ContainsKey(tag);
    public bool HasState<T>() => HasState(typeof(T).Name);
    public IState? GetState(string tag) => _statesMap.GetValueOrDefault(tag);
    public IState? GiveMeState(string tag) => GetState(tag);

    /// <summary>The one of this kind that the scene has.</summary>
    public void EnterOnNewLayer<T>() => EnterOnNewLayer(TagOf<T>(), exitPreviousLayer: true, delay: 0);

    /// <summary>The delay is in real seconds.</summary>
    public void EnterOnNewLayer(string tag, bool exitPreviousLayer, float delay)
    {
        // An unknown tag is logged by Find and changes nothing; even a transition under way goes
        // on.
        if (Find(tag) is not { } state) return;
        Layer? previous = _currentLayer;
        _currentLayer = new Layer(state);
        _layers.Push(_currentLayer);
        CancellationToken token = Renew();
        // Without exitPreviousLayer the layer below is not told to leave. It is still entered once
        // more when this one is gone.
        Run(previous != null && exitPreviousLayer ? TransitioningLayers(previous, _currentLayer, delay, token) : TransitionToLayer(_currentLayer, delay, token));
    }

    public void EnterOnSameLayer(string tag, bool exitPreviousState, float delay)
    {
        if (Find(tag) is not { } state) return;
        _currentLayer ??= new Layer();
        // Has to be read before the push, or it would be the new state itself.
        IState? below = _currentLayer.GetTopMost();
        _currentLayer.statesStack.Push(state);
        CancellationToken token = Renew();
        Run(below != null && exitPreviousState ? TransitionFromToState(below, state, delay, token) : EnteringState(state, delay, token));
    }

    /// <summary>False when there is nothing to go back to.</summary>
    public bool ReturnToPrevStateOnSameLayer(float delayBetween)
    {
        // It takes two: one to leave and one to go back to.
        if (_currentLayer is not { statesStack.Count: > 1 } layer) return false;
        IState from = layer.statesStack.Pop();
        Run(TransitionFromToState(from, layer.GetTopMost()!, delayBetween, Renew()));
        return true;
    }

    public bool ReturnToPreviousLayer(float delayBetween)
    {
        if (_layers.Count == 0)
        {
            Stage.Log.Error("LAYERS COUNT IS 0!!");
            return false;
        }
        if (_currentLayer == null) return false;
        if (_layers.Count == 1)
        {
            if (_layers.Peek() != _currentLayer) Stage.Log.Error("Only one layer on stack but it is not the current layer!!");
            return false;
        }
        Layer from = _layers.Pop();
        if (from != _currentLayer)
        {
            Stage.Log.Error("Popped last layer from stack NOT EQUAL to current layer");
            return false;
        }
        _currentLayer = _layers.Peek();
        Run(TransitioningLayers(from, _currentLayer, delayBetween, Renew()));
        return true;
    }

    /// <summary>How states close themselves. False: enter whatever should follow.</summary>
    public bool ReturnToAnyPrevious()
    {
        try
        {
            // First within the layer, then to the layer below. With A on the first layer and B,
            // then C on the second, the first call goes from C to B, the next from B to A, and a
            // third gives false.
            return ReturnToPrevStateOnSameLayer(0) || ReturnToPreviousLayer(0);
        }
        catch (Exception exception)
        {
            Stage.Log.Error(exception, this);
            return false;
        }
    }

    /// <summary>It waits below others, and is entered again when they are done.</summary>
    public bool IsCovered(IState state) => state != GetCurrentState && _layers.Any(layer => layer.statesStack.Contains(state));

    /// <summary>
    /// The stacks stay as they are, so a state whose delay was cut short remains on top without
    /// having been entered.
    /// </summary>
    public void StopAllTransitions() => MakeNewToken();

    public void MakeNewToken()
    {
        // The old transition holds a copy of its token, which still reads as cancelled after the
        // source is disposed.
        _token?.Cancel();
        _token?.Dispose();
        _token = new CancellationTokenSource();
    }

    /// <summary>
    /// Forgets everything without calling Exit on any state. A transition under way is not called
    /// off by this; that is up to StopAllTransitions.
    /// </summary>
    public void Clear()
    {
        _statesMap.Clear();
        _layers.Clear();
        _currentLayer = null;
    }

    public string LogCurrentSMState()
    {
        var text = new StringBuilder($"GameGameStateMachine State. States registered: {_statesMap.Count}.\nLayers Count: {_layers.Count}\n");
        foreach ((int number, Layer layer) in _layers.Index())
        {
            text.Append($"Layer {number + 1} States: {layer.statesStack.Count}\n");
            foreach ((int place, IState state) in layer.statesStack.Index()) text.Append($"\tState {place + 1}: {state.GetType().FullName}\n");
        }
        Stage.Log.Info(text.ToString());
        return text.ToString();
    }

    protected override void OnDisabled() => MakeNewToken();

    string TagOf<T>()
    {
        // A state registered under the name of T goes first. Otherwise any state that is a T will
        // do, so T may be a base class or an interface. If there is none, the plain name goes on
        // to Find, which logs it.
        if (!HasState<T>())
            foreach ((string tag, IState state) in _statesMap)
                if (state is T)
                    return tag;
        return typeof(T).Name;
    }

    IState? Find(string tag)
    {
        if (_statesMap.TryGetValue(tag, out IState? state)) return state;
        Stage.Log.Error($"there is no state '{tag}'; registered are: {string.Join(", ", _statesMap.Keys)}");
        return null;
    }

    CancellationToken Renew()
    {
        MakeNewToken();
        return _token!.Token;
    }

    void Run(Task transition) => Stage.Tasks.Forget(transition);

    async Task TransitioningLayers(Layer from, Layer to, float delay, CancellationToken token)
    {
        // The new layer waits for every Exit of the old one. If one of them fails, the await
        // throws and the new layer is not entered.
        await All(from, state => state.Exit(token));
        if (token.IsCancellationRequested) return;
        await TransitionToLayer(to, delay, token);
    }

    async Task TransitionToLayer(Layer to, float delay, CancellationToken token)
    {
        await Wait(delay, token);
        if (!token.IsCancellationRequested) await All(to, state => state.Enter(token));
    }

    async Task TransitionFromToState(IState from, IState to, float delay, CancellationToken token)
    {
        await from.Exit(token);
        // Asked again after each wait, since a state may finish its Exit normally although it was
        // called off meanwhile.
        if (!token.IsCancellationRequested) await EnteringState(to, delay, token);
    }

    async Task EnteringState(IState to, float delay, CancellationToken token)
    {
        await Wait(delay, token);
        if (!token.IsCancellationRequested) await to.Enter(token);
    }

    /// <summary>
    /// From seconds to whole milliseconds: 0.25 becomes 250, and anything below one millisecond is
    /// cut off.
    /// </summary>
    Task Wait(float delay, CancellationToken token) => Stage.Tasks.Delay((int)(delay * 1000), token);

    // One state that fails must not keep the others of its layer from being told.
    static Task All(Layer layer, Func<IState, Task> tell)
    {
        // Works on a copy, as a state may change the stack while it is being told. All are told
        // from the top down, without waiting for each other, and then awaited together.
        return Task.WhenAll([.. layer.statesStack.ToArray().Select(Try)]);

        Task Try(IState state)
        {
            // What a state throws before it returns a task would end the round; as a failed task
            // it comes out of WhenAll instead.
            try
            {
                return tell(state);
            }
            catch (Exception exception)
            {
                return Task.FromException(exception);
            }
        }
    }

    sealed class Layer(params IState[] states)
    {
        public readonly Stack<IState> statesStack = new(states);

        public IState? GetTopMost() => statesStack.TryPeek(out IState? state) ? state : null;
    }
}
