namespace Kestrum;

/// <summary>A gate that counts once for each player.</summary>
public sealed class PlayerGameWaypoint : Component, ITriggerEnter
{
    readonly HashSet<IMiniGamePlayer> _passed = new(8);

    /// <summary>Shows that it is the next one.</summary>
    public SceneObject visible = null!;

    public event Action<PlayerGameWaypoint, IMiniGamePlayer>? OnPlayerEntered;

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || other.Object.GetUpwards<IMiniGamePlayer>() is not { } player || !_passed.Add(player)) return;
        OnPlayerEntered?.Invoke(this, player);
    }

    public void SetVisibleActive(bool on) => visible.Active = on;
    public void Reset() => _passed.Clear();
    public void RefreshPlayer(IMiniGamePlayer player) => _passed.Remove(player);
}
