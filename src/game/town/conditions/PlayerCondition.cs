namespace Kestrum;

/// <summary>Something that must be true of the player before somebody says a line.</summary>
[Authored]
public sealed class PlayerCondition
{
    public EPlayerCondition type;
    public string targetStr = "";
    public int targetNum;
}
