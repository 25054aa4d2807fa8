namespace Kestrum;

/// <summary>Floats up and down over something, upright and turned to whoever looks.</summary>
public sealed class SpritePointer : Component, ILateFrame
{
    const float TooNearToTurn = 1e-4f;

    /// <summary>In meters, and in times a second.</summary>
    public float floatAmplitude = 0.5f, floatFrequency = 1;

    float _initialY;

    /// <summary>After what carries it.</summary>
    public override int FrameOrder => 1070;

    public void LateFrame(float seconds)
    {
        Transform.LocalPosition = Transform.LocalPosition with { Y = _initialY + floatAmplitude * MathF.Sin(2 * MathF.PI * floatFrequency * (float)Stage.Clock.Seconds) };
        if (Stage.Drawing.Camera is not { } camera) return;
        Vector3 way = (Transform.Position - camera.Transform.Position) with { Y = 0 };
        if (way.LengthSquared() > TooNearToTurn) Transform.Rotation = way.LookRotation();
    }

    protected override void OnCreated() => _initialY = Transform.LocalPosition.Y;
}
