namespace Kestrum;

/// <summary>Where the help waits until he is wanted, and the floor that he knows.</summary>
public sealed class AssistantHome : Component
{
    [MainField] public WalkMap floor = null!;

    /// <summary>The car came after the room, and the player leaves things everywhere.</summary>
    public WalkMap LookRound(CarLiftView? lift)
    {
        if (lift != null) lift.WithArmsAsWalls(floor.Build);
        else floor.Build();
        return floor;
    }
}
