namespace Kestrum;

/// <summary>How people in the street get past the player: at arm's length, and rather behind his back than through his picture.</summary>
static class PastPlayer
{
    const float Berth = 1.3f, SeesAhead = 5, Picture = 0.9f; // metres
    const float KneeHigh = 0.6f;

    /// <summary>Where he goes first: to the goal, past the player's side, or nowhere while there is no room.</summary>
    public static Vector3 Towards(Vector3 goal, SceneObject walker, Vector3 player, Vector3 look)
    {
        Vector3 here = walker.Transform.Position, way = (goal - here) with { Y = 0 }, to = (player - here) with { Y = 0 };
        float far = way.Length();
        if (far < Passerby.Arrives) return goal;
        way /= far;
        float ahead = Vector3.Dot(to, way);
        if (ahead <= 0 || ahead > SeesAhead || ahead > far + Berth) return goal;
        Vector3 right = new(way.Z, 0, -way.X);
        float aside = Vector3.Dot(to, right);
        if (MathF.Abs(aside) >= Berth) return goal;
        // Somebody stands where he wants to.
        if (ahead > far) return to.Length() < Berth ? here : goal;
        float costs = Berth * Vector3.Dot(right, look) * Picture;
        int side = MathF.Abs(aside + Berth) + costs < MathF.Abs(aside - Berth) - costs ? 1 : -1;
        if (!HasWay(side)) side = -side;
        return HasWay(side) ? Beside(side) : to.Length() < Berth ? here : goal;

        Vector3 Beside(int side) => (player + side * Berth * right) with { Y = here.Y };
        bool HasWay(int side) => Beside(side) - here is var there && !Stage.Current.Physics.Ray(here + KneeHigh * Vector3.UnitY, there, there.Length(), new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: walker), out _);
    }
}
