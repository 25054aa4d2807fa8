namespace Kestrum;

/// <summary>Where a computer driver wants to go.</summary>
public enum NavigationMode
{
    FollowWaypoints,

    /// <summary>Into his target.</summary>
    ChaseTarget,

    /// <summary>To his target, and with it at some distance.</summary>
    FollowTarget,
}
