namespace Kestrum;

/// <summary>Two things that belong together.</summary>
[Authored]
public sealed class Pair<A, B>
{
    public A one = default!;
    public B two = default!;
}
