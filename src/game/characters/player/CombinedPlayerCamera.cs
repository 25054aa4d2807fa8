namespace Kestrum;

/// <summary>The one picture the player sees: through his eyes, or from behind the car he drives.</summary>
public sealed class CombinedPlayerCamera : Component
{
    const float NearOnFoot = 0.05f, BesideEyes = 0.05f, AsEyesLook = 0.99f;

    [Handed] readonly IWithSaves world = null!;

    public Camera fpsCamera = null!;
    public VirtualCamera eyes = null!;

    /// <summary>Not elsewhere, nor on the way from there.</summary>
    public bool IsAtEyes => fpsCamera.Object.Get<CameraBrain>() is not { } brain || brain.ActiveCamera == eyes && !brain.IsBlending;

    /// <summary>From anywhere else, and on the last steps of the way from there, he would see his own shoulders.</summary>
    public bool SeesAsEyesDo => Vector3.Distance(fpsCamera.Transform.Position, eyes.Transform.Position) < BesideEyes && Vector3.Dot(fpsCamera.Transform.Forward, eyes.Transform.Forward) > AsEyesLook;

    float usual, narrow = 1, wide = 1;

    public void SetFieldOfView(float degrees)
    {
        usual = degrees;
        Show();
    }

    /// <summary>To such a share of what he usually sees.</summary>
    internal void Narrow(float share)
    {
        narrow = share;
        Show();
    }

    /// <summary>Whoever runs sees more of what he passes, and feels how fast he is.</summary>
    internal void Widen(float share)
    {
        wide = share;
        Show();
    }

    void Show()
    {
        if (usual == 0) usual = eyes.FieldOfView;
        eyes.FieldOfView = usual * narrow * wide;
    }

    public void SetFpsCamera()
    {
        if (world.ds is { } data) SetFieldOfView(Math.Clamp(ControlSaves.Of(data).fieldOfView, ControlSaves.NarrowestView, ControlSaves.WidestView));
        fpsCamera.Near = NearOnFoot;
        fpsCamera.Object.Active = true;
    }
}
