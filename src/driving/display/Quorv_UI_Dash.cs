namespace Kestrum;

/// <summary>The needle of the rev counter. Its dial ends where the engine does, so that it looks alike in a lazy car and in a fast one.</summary>
public sealed class Quorv_UI_Dash : Component, IEveryFrame
{
    const float CalmsNeedle = 24, LeastTurn = 0.25f;

    [MainField] public SceneObject needle = null!;

    /// <summary>Of the whole dial, in degrees.</summary>
    public float sweep = 270;

    /// <summary>In degrees for each turn a minute.</summary>
    [NotAuthored] public float needleRotationMultiplier = 1;

    /// <summary>Where the content has put it, while the engine stands.</summary>
    [NotAuthored] public float startingAngle;

    float shown;

    protected override void OnCreated() => startingAngle = needle.Transform.LocalAngles.Z;

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        needleRotationMultiplier = sweep / car.maxEngineRPM;
        float next = Smooth.Ease(shown, needleRotationMultiplier * car.engineRPM, CalmsNeedle, seconds);
        if (MathF.Abs(next - shown) < LeastTurn) return;
        shown = next;
        needle.Transform.LocalAngles = needle.Transform.LocalAngles with { Z = startingAngle - shown };
    }
}
