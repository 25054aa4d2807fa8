namespace Kestrum;

/// <summary>What somebody in the street may say, one thing each time he is spoken to.</summary>
/// <param name="Who">The key of what he is called.</param>
/// <param name="Words">The keys of texts.</param>
public sealed record Remarks(Offer Talk, string Who, List<string> Words);
