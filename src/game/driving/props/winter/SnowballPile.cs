namespace Kestrum;

/// <summary>Snow enough for everybody: five balls at a time, and the first is in the hand.</summary>
public sealed class SnowballPile : Usable
{
    const int MAX_SNOWBALLS = 5;

    readonly List<Snowball> _activeSnowballs = new(MAX_SNOWBALLS);

    public Template pool = null!;

    /// <summary>Of the ring in which they lie, and how high.</summary>
    public float radius = 0.2f, height = 0.25f;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (_activeSnowballs.Find(IsLyingHere) is not { } ball)
        {
            GiveSnowBall();
            ball = _activeSnowballs[0];
        }
        ball.TakenBy(player);
        player.Hands.PickupProp(ball, ball.prop);
    }

    public void GiveSnowBall()
    {
        ClearPile();
        SnowballPool balls = SnowballPool.Of(Stage, pool);
        for (int i = 0; i < MAX_SNOWBALLS; i++)
        {
            float turn = Random.Shared.NextSingle() * MathF.Tau, away = radius * MathF.Sqrt(Random.Shared.NextSingle());
            _activeSnowballs.Add(balls.GetSnowball(Transform.Position + new Vector3(MathF.Cos(turn) * away, height, MathF.Sin(turn) * away), Quaternion.Identity));
        }
    }

    /// <summary>Whatever is left of the last ones. What somebody holds stays his.</summary>
    public void ClearPile()
    {
        foreach (Snowball ball in _activeSnowballs)
            if (ball.IsAlive() && ball.Object.Active && !ball.prop.isHeld) ball.ReturnToPool();
        _activeSnowballs.Clear();
    }

    bool IsLyingHere(Snowball ball) =>
        ball.IsAlive() && ball.Object.Active && !ball.prop.isHeld && (ball.Transform.Position - Transform.Position).XZDistance2() <= radius * radius * 1.1f;
}
