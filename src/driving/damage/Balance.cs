namespace Kestrum;

/// <summary>Cars that run into each other push and spin, but stay on their wheels: a real one crumples where these stiff ones would throw each other over.</summary>
static class Balance
{
    const float FastestTilt = 0.9f, RightsBy = 7; // radians a second, and a second

    /// <summary>Called in each step while it matters. Whoever already lies on his side stays there.</summary>
    public static void Keep(Body body, Vector3 up, float seconds)
    {
        if (up.Y < 0.3f) return;
        Vector3 turning = body.TurningVelocity, tilting = turning with { Y = 0 };
        float speed = tilting.Length();
        if (speed > FastestTilt) tilting *= FastestTilt / speed;
        body.TurningVelocity = tilting + Vector3.Cross(up, Vector3.UnitY) * (RightsBy * seconds) + new Vector3(0, turning.Y, 0);
    }
}
