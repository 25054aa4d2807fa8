namespace Kestrum;

/// <summary>The light of a headlight ends where a wall stands in its way, instead of lighting up what lies behind.</summary>
sealed class HeadlightBeam(Lamp lamp)
{
    const int Feelers = 5;
    const float Between = 6; // degrees
    const float Steep = 0.5f; // what is flatter is the road
    const float Beyond = 1.2f; // light fades a little before its range ends
    const float Returns = 8; // a second

    readonly float usual = lamp.Range;
    readonly float[] free = [.. Enumerable.Repeat(lamp.Range, Feelers)];
    int next;

    /// <summary>One feeler a frame: walls do not run. As long as one of them finds a way, so does the light.</summary>
    public void Reach(Quorv_CarController car, float seconds)
    {
        float turn = (next - Feelers / 2) * Between * MathF.PI / 180;
        Vector3 way = car.Transform.DirectionToWorld(new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)));
        var solid = new HitFilter(LayerMask.All, WithTriggers: false, Except: car.Object);
        bool isBlocked = car.Stage.Physics.Ray(lamp.Transform.Position, way, usual, solid, out Hit hit) && MathF.Abs(hit.Normal.Y) < Steep;
        free[next] = isBlocked ? MathF.Min(hit.Distance * Beyond, usual) : usual;
        next = (next + 1) % Feelers;

        float farthest = 0;
        foreach (float distance in free) farthest = MathF.Max(farthest, distance);
        // It goes out behind the wall, where nobody looks, but comes back before everybody's eyes.
        lamp.Range = MathF.Min(farthest, float.Lerp(lamp.Range, farthest, MathF.Min(seconds * Returns, 1)));
    }
}
