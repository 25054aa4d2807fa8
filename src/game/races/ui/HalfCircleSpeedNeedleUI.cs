namespace Kestrum;

/// <summary>A needle that runs along an arc, from its left end to its right one.</summary>
public sealed class HalfCircleSpeedNeedleUI : CanvasComponent, IEveryFrame
{
    /// <summary>Degrees.</summary>
    public float angleSpan = 180;

    /// <summary>0 to 1.</summary>
    [NotAuthored] public float value;

    public void EveryFrame(float seconds) => Transform.LocalAngles = new Vector3(0, 0, angleSpan * (0.5f - Math.Clamp(value, 0, 1)));
}
