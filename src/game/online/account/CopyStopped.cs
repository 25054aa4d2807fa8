namespace Kestrum;

/// <summary>In the garage's menu, as long as the account does not get what the player does. The button beside it leads to the reason and the way out.</summary>
public sealed class CopyStopped : Component, IEveryFrame
{
    const float BetweenLooks = 1; // seconds

    [Handed] readonly GameWorld world = null!;
    [Authored] SceneObject line = null!;
    [Authored] Label text = null!;

    double nextLook;

    protected override void OnEnabled() => nextLook = 0;

    public void EveryFrame(float seconds)
    {
        if (Stage.Clock.RealSeconds < nextLook || world is not { ds: not null }) return;
        nextLook = Stage.Clock.RealSeconds + BetweenLooks;
        DateTime? since = world.cloudSaveSystem.StoppedSince;
        line.Active = since != null;
        if (since is { } when) text.Text = RLM.TranslateInsert("account_not_saved_since", Garages.Since(when));
    }
}
