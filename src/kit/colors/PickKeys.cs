namespace Kestrum;

/// <summary>Names the key that leads on from a picked color: the arrows change that, and lead nowhere.</summary>
public sealed class PickKeys : Component, IEveryFrame
{
    public SceneObject goOn = null!;

    public void EveryFrame(float seconds)
    {
        bool picks = Stage.Interface.Focus is { IsVisible: true, Control: PickArea };
        if (goOn.Active != picks) goOn.Active = picks;
    }
}
