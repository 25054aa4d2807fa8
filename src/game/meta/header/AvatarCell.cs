namespace Kestrum;

/// <summary>A face to choose.</summary>
public sealed class AvatarCell : SelectableCell
{
    /// <summary>The owner gives it its face.</summary>
    public Image image = null!;
}
