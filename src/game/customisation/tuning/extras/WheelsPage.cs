namespace Kestrum;

/// <summary>How the car stands on its wheels, and what they wear. It costs nothing, but for the dressing.</summary>
public sealed class WheelsPage : TuningPage
{
    [Authored] WheelSettingsUI panel = null!;

    /// <summary>From where one sees both ends of the car stand.</summary>
    [Authored] Vector4 view;

    public override string? ObstacleOf(CarView car) => car.Assembler?.Progress.AllWheelsInstalled() == true ? null : RLM.Translate("tuning_no_wheels");

    protected override void Begin()
    {
        Screen.Camera?.SetTargetCoords(view);
        panel.Init(Car, Screen.Camera);
    }

    protected override void End() => World.sceneService.SaveGame();
}
