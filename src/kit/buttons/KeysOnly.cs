namespace Kestrum;

/// <summary>What is said about keys is of no use to fingers.</summary>
public sealed class KeysOnly : Component, IEveryFrame
{
    void IEveryFrame.EveryFrame(float seconds)
    {
        if (Stage.Input.Device == InputDevice.Touch) Object.Active = false;
    }
}
