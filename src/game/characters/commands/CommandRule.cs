namespace Kestrum;

/// <summary>
/// With this in the hand, looking at that, while these facts hold: the two buttons do this. None as a kind stands for anything.
/// </summary>
readonly record struct CommandRule(EntityType Held, EntityType LookedAt, Fact Facts, ECommand Main, ECommand Other = ECommand.None)
{
    public bool Fits(EntityType held, EntityType lookedAt, Fact facts) =>
        (Held == EntityType.None || Held == held) && (LookedAt == EntityType.None || LookedAt == lookedAt) && (facts & Facts) == Facts;
}
