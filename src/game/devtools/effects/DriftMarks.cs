/*
 * Lays two strips at the start, one per tyre, along an arc of about 225 degrees that widens by 1.2
 * and begins at the object itself.
 */
namespace Kestrum;

/// <summary>Leaves the marks of a car that went round a bend too fast.</summary>
public sealed class DriftMarks : Component
{
    const int Steps = 150;
    const float TyreWidth = 0.19f, Track = 1.42f;

    public float Radius = 7;
    public int Ground;

    protected override void OnStarted()
    {
        foreach (float side in (float[])[-Track / 2, Track / 2])
            for (int i = 0, last = -1; i < Steps; i++)
            {
                float share = i / (float)Steps, turn = share * MathF.PI * 1.25f, radius = Radius + side + 1.2f * share;
                Vector3 place = Transform.PointToWorld(new Vector3(MathF.Cos(turn) * radius - Radius, 0, MathF.Sin(turn) * radius));
                // The returned index links each mark to the one before; -1 begins a strip.
                // Strength peaks at 0.5 a quarter of the way along.
                last = Quorv_SkidmarksManager.Instance.AddSkidMark(place, Vector3.UnitY, MathF.Sin(MathF.PI * MathF.Sqrt(share)) * 0.5f, TyreWidth, last, Ground);
            }
    }
}
