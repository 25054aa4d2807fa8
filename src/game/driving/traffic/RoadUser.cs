namespace Kestrum;

/// <summary>Somebody whom drivers think of. His places are those of the road's line: metres along it, and to the right of its middle.</summary>
public sealed class RoadUser
{
    public const float CarLength = 4.3f, CarWidth = 1.75f;

    public float Along, Aside;

    /// <summary>Metres a second along the line; against it below 0.</summary>
    public float Speed;
    public float HalfLength = CarLength / 2, HalfWidth = CarWidth / 2;

    /// <summary>Far from this road, or gone.</summary>
    public bool IsAway;
    public bool IsOnFoot;

    /// <summary>Nobody sits in it: whoever comes by drives round it without waiting for what it will do.</summary>
    public bool IsParked;

    /// <summary>1 or -1, which way along the line somebody looks whom one can wait for face to face; 0 for all others.</summary>
    public int Faces;

    /// <summary>He stands for a reason, such as a red light: nobody honks at a queue or drives round it.</summary>
    public bool WaitsItsTurn;

    /// <summary>He stands too close to something to get round it; whoever is behind him backs up a little.</summary>
    public bool NeedsRoom;

    /// <summary>Something beside the road keeps him from backing up.</summary>
    public bool IsBlockedBehind;

    /// <summary>1 or -1 while he drives that way where others come towards him; they leave him room to get back.</summary>
    public int OnWrongSide;

    /// <summary>He stands beside the road and looks onto it, as people do who would like to get in.</summary>
    public bool WantsIn;
}
