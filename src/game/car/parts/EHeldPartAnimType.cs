namespace Kestrum;

/// <summary>How hands hold a part.</summary>
public enum EHeldPartAnimType { Default, Wide, Close }
