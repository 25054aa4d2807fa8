namespace Kestrum;

/// <summary>Shows on the map in the corner where the next race begins.</summary>
[Needs<MinimapUI>]
public sealed class HostOnMap : Component, IEveryFrame
{
    [MainField, Authored] Template sign = null!;

    bool isShown;

    /// <summary>Not before the map knows its place.</summary>
    public void EveryFrame(float seconds)
    {
        if (isShown || Stage.Scenes.FindFirst<HostByTheRoad>() is not { IsWaiting: true } host) return;
        isShown = true;
        Object.Get<MinimapUI>()!.AddPerson(sign, host.Transform);
    }
}
