/*
 * Sends one fixed color to the customization manager on each click, listening only while enabled.
 */
namespace Kestrum;

public enum PickedColor { Orange, Red, Green, Blue, Black, White, Cyan, Magenta, Pink }

/// <summary>A button that paints the player's car.</summary>
[Needs<Button>]
public sealed class Quorv_UI_Color : Component
{
    /// <summary>
    /// Indexed by the number of PickedColor, so both must keep the same order and length: Green is
    /// 2, the third entry.
    /// </summary>
    static readonly Color[] colors =
        [new(1, 0.5f, 0, 1), new(1, 0, 0, 1), new(0, 1, 0, 1), new(0, 0, 1, 1), new(0, 0, 0, 1), new(1, 1, 1, 1), new(0, 1, 1, 1), new(1, 0, 1, 1), new(1, 0, 0.5f, 1)];

    [MainField] public PickedColor _pickedColor;

    protected override void OnEnabled() => Object.Get<Button>()!.Clicked.Add(Paint);
    protected override void OnDisabled() => Object.Get<Button>()!.Clicked.Remove(Paint);

    void Paint() => Quorv_CustomizationManager.Instance.Paint(colors[(int)_pickedColor]);
}
