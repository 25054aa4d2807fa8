namespace Kestrum;

/// <summary>What moves the player on foot, whichever device it comes from.</summary>
public interface IPlayerInput
{
    /// <summary>Aside and ahead, up to 1 long.</summary>
    event Action<Vector2>? MoveInputReceived;

    /// <summary>How far to look to the right and down in this frame, in pixels.</summary>
    event Action<Vector2>? RotationInputReceived;
    event Action? OnRotationInputStarted, OnRotationInputStopped;
    event Action? CrouchInputReceived, InteractInputReceived, AltInteractInputReceived;

    /// <summary>What began with the main button goes on.</summary>
    bool HoldsInteract { get; }

    /// <summary>The same for the other one.</summary>
    bool HoldsAltInteract { get; }
}
