namespace Kestrum;

/// <summary>Old Harbor, The Pan, the test ground and the yard.</summary>
public enum ERaceSceneType { City, RaceTrack, Arena, Desert }
