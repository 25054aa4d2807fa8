/*
 * Computes the whole pose anew each frame from the seconds flown, so no error adds up. The centre
 * is read each time too, so the circle moves and turns with it. Begin starts again from the side
 * the centre faces, while Stop leaves the object where it is.
 */
namespace Kestrum;

/// <summary>Lets something fly in a circle, nose ahead, bobbing up and down.</summary>
public sealed class CircularHelicopterMover : Component, IEveryFrame
{
    [Authored] Transform center = null!;
    [Authored] float angularSpeed = 30;
    [Authored] float radius = 10;
    [Authored] Vector2 tilt;
    [Authored] float heightDiffMax;
    [Authored] float bouncePeriod = 3;

    float flown;

    public void Begin() => (flown, Enabled) = (0, true);
    public void Stop() => Enabled = false;

    void IEveryFrame.EveryFrame(float seconds)
    {
        Quaternion turn = Angles.ToRotation(new Vector3(0, flown * angularSpeed, 0));
        Vector3 outwards = Vector3.Transform(center.Forward, turn);
        // Rises for one bouncePeriod and sinks for the next: with 3, height is 0 at 0 s, full at 3
        // s, half at 4.5 s.
        float bounce = flown / bouncePeriod % 2;
        float height = heightDiffMax * (1 - MathF.Abs(bounce - 1));

        // The sign keeps the nose in front when a negative speed flies the circle the other way.
        Vector3 ahead = Vector3.Cross(Vector3.UnitY, outwards) * MathF.Sign(angularSpeed);
        Transform.SetPose(center.Position + outwards * radius + new Vector3(0, height, 0), ahead.LookRotation() * Angles.ToRotation(new Vector3(tilt.X, 0, tilt.Y)));
        flown += seconds;
    }
}
