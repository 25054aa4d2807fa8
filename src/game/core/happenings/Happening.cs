namespace Kestrum;

/// <summary>The subject is what it was done to; the second one is where it went, or to whom.</summary>
public readonly record struct Happening(What What, string Subject, string Second, int Amount);
