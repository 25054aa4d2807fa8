namespace Kestrum;

/// <summary>The dot in the middle of the screen, and the name of what it points at.</summary>
public sealed class LookAtTip : Component
{
    /// <summary>How much lower all of it stands for who works on a surface: he wants to see what is left of the dirt.</summary>
    const float BelowWork = 196;

    [Authored] Graphic centerDotImg = null!;

    /// <summary>Names and buttons.</summary>
    [Authored] Rect whole = null!;
    [Authored] SceneObject plate = null!;
    [Authored] LookAtTextUI textWidget = null!;
    [Authored] Color onDotColor;
    [Authored] Color offDotColor;

    public bool isCanShowTips = true;

    Vector2? usual;

    PlayerTextName3D? OverHeads => field ??= Stage.Scenes.FindFirst<PlayerTextName3D>();

    public void ClearWidget() => ShowName("");

    public void UpdateLookAt(PlayerState state)
    {
        string name = "";
        usual ??= whole.Position;
        Vector2 place = state.entHeldMain is PaintInstrument ? usual.Value - new Vector2(0, BelowWork) : usual.Value;
        if (whole.Position != place) whole.Position = place;
        if (isCanShowTips)
        {
            if (state.entLookAt.IsAlive()) name = state.entLookAt.ShownName;
            ToggleCenterDot(name != "" && !state.isTooFar);
            // Beside "Put down" it would be read as what is meant.
            if (state is { mainCommand: ECommand.None, otherCommand: ECommand.Drop }) name = "";
            // What lies behind the open door is not what he would get into.
            if (state.mainCommand == ECommand.SitIntoCar && state.entLookAt is not MainCarPart { Flags.IsInstalled: true }) name = "";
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
