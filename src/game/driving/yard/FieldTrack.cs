namespace Kestrum;

/// <summary>Marks a place to come back to that lies on no real road: only who is stuck beside it is put there.</summary>
public sealed class FieldTrack : Component
{
    /// <summary>Only who travels there by the map.</summary>
    public bool isCourse;
}
