namespace Kestrum;

/// <summary>Looking round.</summary>
public sealed partial class Quorv_Camera
{
    public bool useOrbitInTPSCameraMode = true, useOrbitInHoodCameraMode = true;

    /// <summary>Where the next view begins to look round from, in degrees; then it is forgotten.</summary>
    public Vector3 TPSStartRotation;

    [NotAuthored] public float orbitX, orbitY, orbitX_Smoothed, orbitY_Smoothed;
    public float minOrbitY = -15, maxOrbitY = 70;

    /// <summary>Per thousand pixels that a finger is dragged, in degrees.</summary>
    public float orbitXSpeed = 100, orbitYSpeed = 100;
    public float orbitSmooth = 40;

    /// <summary>Once the player has stopped looking round, the view returns behind the moving car.</summary>
    public bool orbitReset = true;
    [NotAuthored] public float orbitResetTimer;
    [NotAuthored] public bool lookBackNow;
    float oldOrbitX, oldOrbitY;

    /// <summary>By a finger.</summary>
    public void OnDrag(float x, float y)
    {
        orbitX += x * orbitXSpeed / 1000;
        orbitY -= y * orbitYSpeed / 1000;
        orbitResetTimer = 0;
    }

    void LookBack(bool state) => lookBackNow = state;

    void ReadOrbit(float seconds)
    {
        inputs = Quorv_InputManager.Instance.GetInputs();
        if (sinceCreated < SecondsUntilOrbitCounts) return;
        orbitX += inputs.mouseInput.X;
        orbitY = Math.Clamp(orbitY - inputs.mouseInput.Y, minOrbitY, maxOrbitY);
        orbitX_Smoothed = Smooth.Ease(orbitX_Smoothed, orbitX, orbitSmooth, seconds);
        orbitY_Smoothed = Smooth.Ease(orbitY_Smoothed, orbitY, orbitSmooth, seconds);
        if (Stage.Input.Wheel.Y != 0) Zoom(Stage.Input.Wheel.Y);
    }

    void ReturnFromOrbit(Quorv_CarController car, float seconds)
    {
        if (orbitX != oldOrbitX || orbitY != oldOrbitY) orbitResetTimer = 2;
        (oldOrbitX, oldOrbitY) = (orbitX, orbitY);
        if (orbitResetTimer > 0) orbitResetTimer -= seconds;
        if (orbitReset && orbitResetTimer <= 0 && MathF.Abs(car.speed) >= 25) orbitX = orbitY = 0;
    }
}
