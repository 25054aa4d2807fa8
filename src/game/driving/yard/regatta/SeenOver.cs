namespace Kestrum;

/// <summary>Whoever drives this before him sees over it where he is going.</summary>
public sealed class SeenOver : Component, IEveryFrame
{
    const float Farthest = 14, Beside = 2, Widens = 0.15f, Highest = 3; // metres from the car; the third for each metre ahead

    /// <summary>Metres by which the view from behind the car rises.</summary>
    public float rises = 2.2f;

    Quorv_Camera? view;

    public void EveryFrame(float seconds)
    {
        Quorv_Camera? now = Quorv_SceneManager.Instance.activePlayerCamera;
        if (now != view) LetGo();
        view = now;
        if (view.IsAlive()) view.looksOver = view.cameraTarget.playerVehicle is { } car && car.IsAlive() && IsBefore(car) ? rises : 0;
    }

    protected override void OnDisabled() => LetGo();

    void LetGo()
    {
        if (view.IsAlive()) view.looksOver = 0;
    }

    bool IsBefore(Quorv_CarController car)
    {
        Vector3 place = car.Transform.PointToLocal(Transform.Position);
        return place.Z is > 0 and < Farthest && MathF.Abs(place.X) < Beside + Widens * place.Z && place.Y < Highest;
    }
}
