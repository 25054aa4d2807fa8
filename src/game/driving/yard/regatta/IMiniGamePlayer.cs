/*
 * Lets a game push a car that takes part, with at least 1.2 seconds between pushes that succeed.
 */
namespace Kestrum;

/// <summary>On a car while it takes part in a game.</summary>
public interface IMiniGamePlayer
{
    /// <summary>Driven by whoever plays here.</summary>
    bool HasAuthority { get; }
    bool TryPushTrampoline(float force, Vector3 direction);
}

public sealed class RegattaPlayer : Component, IMiniGamePlayer
{
    const float LandsAfter = 1.2f;

    /// <summary>
    /// Lets the first push pass, whatever the clock says.
    /// </summary>
    double lastPush = double.NegativeInfinity;

    public bool HasAuthority => Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.Object == Object;

    public bool TryPushTrampoline(float force, Vector3 direction)
    {
        // Without a body it returns before lastPush is set, so a failed try starts no pause.
        if (Stage.Clock.Seconds - lastPush < LandsAfter || Object.Get<Body>() is not { } body) return false;
        lastPush = Stage.Clock.Seconds;
        body.AddForce(direction * force, ForceKind.VelocityChange);
        return true;
    }
}
