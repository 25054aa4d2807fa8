namespace Kestrum;

/// <summary>On a speaker: where its amplifier goes.</summary>
public sealed class AmplifierSocket : Socket;
