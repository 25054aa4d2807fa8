namespace Kestrum.Platform;

/// <summary>What a place answers: how long it takes until nothing is left of a sound, and how loud the answer is beside the sound.</summary>
public readonly record struct Echo(float Seconds, float Level);
