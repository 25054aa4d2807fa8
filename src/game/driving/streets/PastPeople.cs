namespace Kestrum;

/// <summary>How people in the street get past each other, and past the player: at arm's length, and rather behind his back than through his picture.</summary>
static class PastPeople
{
    const float Berth = 0.75f, FromPlayer = 1.3f, SeesAhead = 5, Picture = 0.9f; // metres
    const float KneeHigh = 0.6f;

    public static Vector3 Towards(Vector3 goal, SceneObject walker, Vector3 somebody) => Past(goal, walker, somebody, Berth, default);

    /// <summary>He waits where the player stands on his very goal.</summary>
    public static Vector3 PastPlayer(Vector3 goal, SceneObject walker, Vector3 player, Vector3 look) =>
        (player - walker.Transform.Position).XZDistance() < FromPlayer && (player - goal).XZDistance() < FromPlayer ? walker.Transform.Position : Past(goal, walker, player, FromPlayer, look);

    /// <summary>Where he goes first: to the goal, or to one side of whoever is in his way.</summary>
    static Vector3 Past(Vector3 goal, SceneObject walker, Vector3 somebody, float berth, Vector3 look)
    {
        Vector3 here = walker.Transform.Position, way = (goal - here) with { Y = 0 }, to = (somebody - here) with { Y = 0 };
        float far = way.Length();
        if (far < Passerby.Arrives) return goal;
        way /= far;
        float ahead = Vector3.Dot(to, way);
        Vector3 right = new(way.Z, 0, -way.X);
        float aside = Vector3.Dot(to, right);
        if (ahead <= 0 || ahead > MathF.Min(far, SeesAhead) || MathF.Abs(aside) >= berth) return goal;
        // Who meets somebody head on goes to the left, as that one does.
        float costs = berth * Vector3.Dot(right, look) * Picture;
        int side = MathF.Abs(aside + berth) + costs < MathF.Abs(aside - berth) - costs ? 1 : -1;
        return HasWay(side) ? Beside(side) : HasWay(-side) ? Beside(-side) : goal;

        // A little farther, or he would have arrived before he is past.
        Vector3 Beside(int side) => (somebody + side * (berth + 2 * Passerby.Arrives) * right) with { Y = here.Y };
        bool HasWay(int side) => Beside(side) - here is var there && !Stage.Current.Physics.Ray(here + KneeHigh * Vector3.UnitY, there, there.Length(), new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: walker), out _);
    }
}
