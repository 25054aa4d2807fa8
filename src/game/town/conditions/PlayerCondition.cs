namespace Kestrum;

[Authored]
public sealed class PlayerCondition
{
    public EPlayerCondition type;
    public string targetStr = "";
    public int targetNum;
}
