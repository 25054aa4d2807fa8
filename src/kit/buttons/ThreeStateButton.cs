/*
 * Steps currentState round its values on each main callback, swaps icon and outline to match, and
 * then tells OnStateChanged. Whoever writes currentState directly must call UpdateVisual to have
 * it shown, and no listener hears of it.
 */
namespace Kestrum;

public enum EButtonState { DefaultState, State1, State2 }

/// <summary>Goes on to the next of three states with each click, such as off, low and high beam.</summary>
public sealed class ThreeStateButton : MyButton
{
    public Image iconImg = null!, outlineImg = null!;
    public Sprite? defaultSprite, state1Sprite, state2Sprite;
    public EButtonState currentState;

    public event Action<EButtonState>? OnStateChanged;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        AddMainCallback(CycleState);
    }

    protected override void OnDisabled()
    {
        RemoveMainCallback(CycleState);
        base.OnDisabled();
    }

    public void CycleState()
    {
        // State1 + 1 gives State2; from State2 upwards it starts again at DefaultState instead of
        // running past the last value.
        currentState = currentState >= EButtonState.State2 ? EButtonState.DefaultState : currentState + 1;
        UpdateVisual();
        OnStateChanged?.Invoke(currentState);
    }

    public void UpdateVisual()
    {
        iconImg.Sprite = currentState switch
        {
            EButtonState.State1 => state1Sprite,
            EButtonState.State2 => state2Sprite,
            _ => defaultSprite,
        };
        outlineImg.Object.Active = currentState != EButtonState.DefaultState;
    }
}
