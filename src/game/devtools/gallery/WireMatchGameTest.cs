namespace Kestrum;

/// <summary>One amplifier after the other wants to be wired, without a car and a workshop around it.</summary>
public sealed class WireMatchGameTest : Component, IEveryFrame
{
    [MainField, Authored] List<string> amplifiers = [];

    int wired;
    bool isBusy;

    public void EveryFrame(float seconds)
    {
        if (isBusy) return;
        isBusy = true;
        MusicMatchWireGameUI.Open(null, amplifiers[wired++ % amplifiers.Count], _ => isBusy = false);
    }
}
