namespace Kestrum.Tests;

/// <summary>For tests that touch what the whole game shares, such as the registry and the texts: they run one after the other.</summary>
[CollectionDefinition(Name)]
public sealed class TheWorld
{
    public const string Name = "the one world";
}
