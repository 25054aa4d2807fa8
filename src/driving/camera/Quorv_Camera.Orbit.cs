namespace Kestrum;

/// <summary>Looking round.</summary>
public sealed partial class Quorv_Camera
{
    const float SecondsToLook = 2, DrivesOn = 8; // km/h

    public bool useOrbitInTPSCameraMode = true, useOrbitInHoodCameraMode = true;

    /// <summary>Where the next view begins to look round from, in degrees; then it is forgotten.</summary>
    public Vector3 TPSStartRotation;

    [NotAuthored] public float orbitX, orbitY, orbitX_Smoothed, orbitY_Smoothed;
    public float minOrbitY = -15, maxOrbitY = 70;

    /// <summary>In degrees, for a thousand pixels that are dragged.</summary>
    public float orbitXSpeed = 100, orbitYSpeed = 100;
    public float orbitSmooth = 40;

    /// <summary>Once the player has stopped looking round, the view returns behind the moving car.</summary>
    public bool orbitReset = true;
    [NotAuthored] public float orbitResetTimer;
    [NotAuthored] public bool lookBackNow;
    float oldOrbitX, oldOrbitY;

    public void OnDrag(Pointer pointer) => Drag(pointer.Delta / 1000);

    /// <summary>By what moves in smaller numbers than a pointer.</summary>
    public void OnDrag(float x, float y) => Drag(new Vector2(x, y) / 10);

    void Drag(Vector2 way)
    {
        orbitX += way.X * orbitXSpeed;
        orbitY -= way.Y * orbitYSpeed;
        orbitResetTimer = 0;
    }

    void LookBack(bool state) => lookBackNow = state;

    void ReadOrbit(float seconds)
    {
        inputs = Quorv_InputManager.Instance.GetInputs();
        if (Stage.Clock.Seconds - Stage.Scenes.Active.LoadedAt < SecondsUntilOrbitCounts) return;
        orbitX += inputs.mouseInput.X;
        orbitY = Math.Clamp(orbitY - inputs.mouseInput.Y, minOrbitY, maxOrbitY);
        orbitX_Smoothed = Smooth.Ease(orbitX_Smoothed, orbitX, orbitSmooth, seconds);
        orbitY_Smoothed = Smooth.Ease(orbitY_Smoothed, orbitY, orbitSmooth, seconds);
        ReadZoom(seconds);
    }

    bool IsOrbiting => cameraMode == CameraMode.TPS && useOrbitInTPSCameraMode || cameraMode == CameraMode.FPS && useOrbitInHoodCameraMode;

    void ReturnFromOrbit(Quorv_CarController car, float seconds)
    {
        if (orbitX != oldOrbitX || orbitY != oldOrbitY) orbitResetTimer = SecondsToLook;
        (oldOrbitX, oldOrbitY) = (orbitX, orbitY);
        if (orbitResetTimer > 0) orbitResetTimer -= seconds;
        if (orbitReset && orbitResetTimer <= 0 && MathF.Abs(car.speed) >= DrivesOn) orbitX = orbitY = 0;
    }
}
