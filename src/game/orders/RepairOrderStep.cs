namespace Kestrum;

/// <summary>One piece of work on a customer's car.</summary>
[Authored]
public sealed class RepairOrderStep
{
    public StepType stepType;

    /// <summary>Places of the car, and "base" for its body. "whole car" stands for all of its outside.</summary>
    public List<string> targetParts = [];

    /// <summary>What it is to be painted in.</summary>
    public Color targetColor = Color.White;

    public bool IsWholeCar => targetParts is [RepairOrdersConfig.WholeCar];

    public SurfaceWork? Work => stepType switch
    {
        StepType.Repaint => SurfaceWork.Paint,
        StepType.Polish => SurfaceWork.Polish,
        StepType.Clean => SurfaceWork.Clean,
        _ => null,
    };
}
