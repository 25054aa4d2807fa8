namespace Kestrum;

/// <summary>
/// The button that screens bind in code: they add what it does when they open and clear it when they close.
/// What was added last runs first, and then it clicks.
/// </summary>
[Needs<Button>]
public class MyButton : Component
{
    /// <summary>Of its click; the usual one where none is set.</summary>
    [Authored] SoundID? _sound;

    protected Button btn = null!;

    /// <summary>Without it the button looks alive and does nothing.</summary>
    protected bool doRespond = true;

    readonly List<Action> callbacks = new(5);

    protected override void OnCreated() => btn = Object.Get<Button>()!;
    protected override void OnEnabled() => btn.Clicked.Add(OnClick);
    protected override void OnDisabled() => btn.Clicked.Remove(OnClick);

    /// <summary>One that is there already is not added again.</summary>
    public virtual void AddMainCallback(Action callback)
    {
        if (!callbacks.Contains(callback)) callbacks.Add(callback);
    }

    public virtual void RemoveMainCallback(Action callback) => callbacks.Remove(callback);

    public virtual void OverrideMainCallback(Action callback)
    {
        callbacks.Clear();
        callbacks.Add(callback);
    }

    public void ClearAllCallbacks() => callbacks.Clear();

    /// <summary>As a click would, but silently.</summary>
    public void InvokeCurrentCallback() => RunCallbacks();

    /// <summary>Switched off without <paramref name="visually"/>, it does not show it.</summary>
    public virtual void SetInteractable(bool interactable, bool visually = true)
    {
        doRespond = interactable;
        if (interactable || visually) Wrapped.Interactable = interactable;
    }

    public bool IsInteractable() => Wrapped.Interactable;

    /// <summary>Lets it look as if it were off, such as what the player cannot afford yet.</summary>
    public void SetColorInteractable(bool interactable) => Wrapped.LooksDisabled = !interactable;

    /// <summary>Shows it as the chosen one, now or as fast as its looks say.</summary>
    public void SetChosen(bool chosen, bool animated = true)
    {
        Wrapped.Chosen = chosen;
        if (animated) return;
        var looks = new List<Look>();
        Object.GetInTree(looks);
        foreach (Look look in looks) look.Refresh();
    }

    public virtual void On() => Object.Active = true;
    public virtual void Off() => Object.Active = false;

    // Screens set their buttons up before they are shown for the first time.
    Button Wrapped => btn ?? Object.Get<Button>()!;

    void OnClick()
    {
        bool isHeard = doRespond; // what it does may switch it off
        RunCallbacks();
        if (isHeard) SoundManager.Inst?.Play(_sound ?? SoundManager.Inst.Clips?.click, loop: false);
    }

    void RunCallbacks()
    {
        if (!doRespond) return;
        // They may change the list on the way: what comes in now waits for the next click.
        for (int i = callbacks.Count - 1; i >= 0 && i < callbacks.Count; i--) callbacks[i]();
    }
}
