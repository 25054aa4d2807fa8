namespace Kestrum;

/// <summary>Where the help waits until he is wanted, and the floor that he knows.</summary>
public sealed class AssistantHome : Component
{
    [MainField] public WalkMap floor = null!;
}
