namespace Kestrum;

/// <summary>Snow enough for everybody.</summary>
public sealed class SnowballPile : Entity
{
    public Template snowball = null!;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public Snowball GiveSnowBall()
    {
        Snowball made = snowball.Spawn<Snowball>()!;
        made.Transform.Position = Transform.Position;
        return made;
    }
}
