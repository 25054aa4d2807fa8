/*
 * Holds the screen's references, which StateBalancing wires up on Enter and releases on Exit.
 */
namespace Kestrum;

/// <summary>The balancer's own screen.</summary>
public sealed class BalancingUIComponents : Component
{
    public SceneObject container = null!;
    public MyButton tryBtn = null!, exitBtn = null!;
    /// <summary>
    /// Its Down signal ends in the same OnTryBtnPressed as tryBtn.
    /// </summary>
    public PointerSignals touch = null!;
    public WeightMinigame minigame = null!;
    public LocalizedTextPrinter title = null!;
    public KeyHint key = null!;
}
