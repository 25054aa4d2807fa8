namespace Kestrum;

/// <summary>A music part that sits in one of the sockets that take any of them, such as those in the doors.</summary>
[Authored]
public sealed class MultisocketPartData
{
    public string? uid;

    /// <summary>The kind of part.</summary>
    public string? placeId;
    public string? socketUid;
    public CustomPositionPartData customPosition = CustomPositionPartData.GetDefault();
    public bool installed;

    public MultisocketPartData() { }
    public MultisocketPartData(string? uid, string? placeId) => (this.uid, this.placeId) = (uid, placeId);
}
