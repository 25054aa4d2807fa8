namespace Kestrum;

/// <summary>People of a stand who cannot keep their seats. They jump highest one bay after the other, so that a wave runs along the stand.</summary>
public sealed class JumpingCrowd : Component, IEveryFrame
{
    const float Height = 0.2f, Farthest = 130; // metres
    const float Jumps = 1.6f, Waves = 0.16f; // a second
    const float WaveLength = 70, Least = 0.25f;

    float seat, along;

    protected override void OnStarted()
    {
        seat = Transform.LocalPosition.Y;
        along = Transform.Position.X + Transform.Position.Z;
    }

    public void EveryFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera || (camera.Transform.Position - Transform.Position).XZDistance2() > Farthest * Farthest) return;
        float now = (float)(Stage.Clock.Seconds % 1000), wave = 0.5f + 0.5f * MathF.Sin(MathF.Tau * (Waves * now - along / WaveLength));
        float jump = MathF.Abs(MathF.Sin(MathF.PI * (Jumps * now + along)));
        Transform.LocalPosition = Transform.LocalPosition with { Y = seat + Height * jump * float.Lerp(Least, 1, wave) };
    }
}
