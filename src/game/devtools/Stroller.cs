/*
 * Leads its object round a fixed middle, turning it a little each frame.
 */
namespace Kestrum;

/// <summary>Walks round in a circle, for looking at feet.</summary>
public sealed class Stroller : Component, IEveryFrame
{
    public float MetresPerSecond = 1.25f;
    public float Radius = 2;

    Vector3 middle;

    protected override void OnStarted() => middle = Transform.Position + Transform.Right * Radius;

    public void EveryFrame(float seconds)
    {
        // Distance over radius is an angle in radians: 1.25 / 2 is 0.625, about 36 degrees a
        // second.
        Transform.WorldAngles += new Vector3(0, MetresPerSecond * seconds / Radius * 180 / MathF.PI, 0);
        // Needs the new angle, since Right turns with it.
        Transform.Position = middle - Transform.Right * Radius;
        Object.GetInTree<Animator>()?.Set("Running", true);
    }
}
