namespace Kestrum;

/// <summary>One bolt of a part, as saved.</summary>
[Authored]
public sealed class ScrewState
{
    public int index;
    public bool installed;

    /// <summary>It has been turned at least once.</summary>
    public bool firstTime;

    public ScrewState() { }
    public ScrewState(int index, bool installed) => (this.index, this.installed) = (index, installed);
}
