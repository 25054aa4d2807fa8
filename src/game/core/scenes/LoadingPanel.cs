namespace Kestrum;

/// <summary>The roll-up door between the scenes: it covers what is being built, and rises when that stands.</summary>
public sealed class LoadingPanel : Component
{
    public Canvas canvas = null!;
    public Rect door = null!;

    /// <summary>Tells that something is still on its way.</summary>
    public SceneObject assetLoadingPanel = null!;
    public float closingSeconds = 0.18f, openingSeconds = 0.28f;

    /// <summary>Closed in between: the first pictures of a place take longest, and the door would jerk.</summary>
    public float stillSeconds = 0.05f;

    public static LoadingPanel? Instance { get; private set; }

    public bool IsCovering => canvas.Object.Active || InterSceneLoading.Current.IsAlive();

    /// <summary>Covers the screen at once, unless a loading screen does so already.</summary>
    public void ShowLoadingPanel()
    {
        if (InterSceneLoading.Current.IsAlive()) return;
        Stage.Tweens.Kill(door);
        canvas.Object.Active = door.Object.Active = true;
        door.Shift = Vector2.Zero;
    }

    /// <summary>Shows the new scene. A loading screen is a door of its own: to close another one before it would only take time.</summary>
    public void FadeOut(Action? callback)
    {
        if (!InterSceneLoading.Current.IsAlive())
        {
            CloseAndOpen(static () => { }, callback);
            return;
        }
        Rect sheet = InterSceneLoading.Current.Uncover();
        Open(Stage.Tweens.Sequence(sheet), sheet, () =>
        {
            InterSceneLoading.Leave();
            callback?.Invoke();
        });
    }

    /// <summary>Nobody sees how he is taken elsewhere.</summary>
    public static void DoBehind(Action what)
    {
        if (Instance is { } panel) panel.CloseAndOpen(what, null);
        else what();
    }

    void CloseAndOpen(Action whenClosed, Action? callback)
    {
        bool isCovered = canvas.Object.Active && door.Object.Active && door.Shift == Vector2.Zero;
        Stage.Tweens.Kill(door);
        canvas.Object.Active = door.Object.Active = true;
        Sequence sequence = Stage.Tweens.Sequence(door);
        if (!isCovered)
        {
            door.Shift = Above(door);
            sequence.Append(door.ShiftTo(Vector2.Zero, closingSeconds).With(Ease.InQuad));
        }
        Open(sequence.Call(whenClosed), door, () =>
        {
            Off();
            callback?.Invoke();
        });
    }

    void Open(Sequence sequence, Rect sheet, Action whenOpen) =>
        sequence.Pause(stillSeconds).Append(sheet.ShiftTo(Above(sheet), openingSeconds).With(Ease.InOutQuad)).OnRealTime().OnEnd(whenOpen);

    static Vector2 Above(Rect sheet) => new(0, sheet.Area.Size.Y);

    public void Off() => canvas.Object.Active = door.Object.Active = false;

    public void ShowLoadingAssets() => ShowAssets(true);
    public void HideLoadingAssets() => ShowAssets(false);
    public static void ShowLoadingAssetsScreen() => Instance?.ShowLoadingAssets();
    public static void HideLoadingAssetsScreen() => Instance?.HideLoadingAssets();

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
        WorldState.LetGo(this);
    }

    void ShowAssets(bool shown)
    {
        canvas.Object.Active = shown;
        assetLoadingPanel.Active = shown;
        if (shown) WorldState.Block(this, EBlocked.Interaction | EBlocked.Buttons);
        else WorldState.LetGo(this);
    }
}
