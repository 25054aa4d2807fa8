namespace Kestrum;

/// <summary>Parts that go on alike, and what one calls those of them that are still missing.</summary>
[Authored]
public sealed class TwinKind
{
    [KeyField] public string word = "";

    /// <summary>For more than one; empty where there are only two.</summary>
    public string wordForMore = "";
    public List<string> places = [];
}
