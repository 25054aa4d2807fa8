namespace Kestrum;

/// <summary>The dot in the middle of the screen, and the name of what it points at.</summary>
public sealed class LookAtTip : Component
{
    [Authored] Graphic centerDotImg = null!;
    [Authored] SceneObject plate = null!;
    [Authored] LookAtTextUI textWidget = null!;
    [Authored] Color onDotColor;
    [Authored] Color offDotColor;

    public bool isCanShowTips = true;

    PlayerTextName3D? OverHeads => field ??= Stage.Scenes.FindFirst<PlayerTextName3D>();

    public void ClearWidget() => ShowName("");

    public void UpdateLookAt(PlayerState state)
    {
        string name = "";
        if (isCanShowTips)
        {
            if (state.entLookAt.IsAlive()) name = state.entLookAt.ShownName;
            ToggleCenterDot(name != "" && !state.isTooFar);
            // Beside "Put down" it would be read as what is meant.
            if (state is { mainCommand: ECommand.None, otherCommand: ECommand.Drop }) name = "";
            if (name != "" && state.entLookAt is NpcController && OverHeads is { IsShown: true }) name = "";
        }
        ShowName(name);
    }

    public void ToggleCenterDot(bool on) => centerDotImg.Color = on ? onDotColor : offDotColor;

    void ShowName(string nameId)
    {
        plate.Active = nameId != "";
        textWidget.ShowText(nameId);
    }
}
