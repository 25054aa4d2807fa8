namespace Kestrum;

/// <summary>What words can do. Which keywords there are, and to what they apply, <see cref="ActionsSystem"/> knows.</summary>
[Authored]
public sealed class CoreAction
{
    public string actionType = "", targetStr = "", targetStrAdd = "";
    public int targetNum, targetNumAdd;
}
