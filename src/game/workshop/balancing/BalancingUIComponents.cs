namespace Kestrum;

/// <summary>The balancer's own screen.</summary>
public sealed class BalancingUIComponents : Component
{
    public SceneObject container = null!;
    public MyButton tryBtn = null!, exitBtn = null!;
    public BarMinigame minigame = null!;
    public LocalizedTextPrinter title = null!, hint = null!;
    public KeyHint key = null!;

    /// <summary>Whoever has the feel for it reads why nothing is left to press. The name of another wheel would seem to be that of his own.</summary>
    public void AskForPress(bool asks)
    {
        title.Object.Active = key.Object.Active = tryBtn.Object.Active = asks;
        key.Refresh(); // a finger sees no key
        hint.TranslatePrintNow(asks ? "balance_hint" : "balance_by_heart");
    }
}
