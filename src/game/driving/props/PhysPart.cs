namespace Kestrum;

/// <summary>One piece of something that can fly apart.</summary>
[Authored]
public sealed record PhysPart
{
    public Body rb = null!;
    public Collider collider = null!;
}
