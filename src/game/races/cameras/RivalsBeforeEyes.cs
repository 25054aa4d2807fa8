namespace Kestrum;

/// <summary>Whoever drives between the player's car and the view from behind it, or stands there at the finish, would fill his picture with a roof, so he is not seen meanwhile.</summary>
public sealed class RivalsBeforeEyes : Component, ILateFrame
{
    const float Near = 8, Step = 0.4f; // metres

    static readonly Vector3 half = new(1.1f, 0.9f, 2.4f), middle = new(0, 0.7f, 0); // of a car, in metres

    [Handed] readonly IWithRace world = null!;

    readonly List<(RaceCarAiView Rival, MeshView View)> hidden = [];
    readonly List<MeshView> views = [];

    /// <summary>A flight has none.</summary>
    Quorv_Camera? driven;

    /// <summary>After the view has moved.</summary>
    public override int FrameOrder => 5_300;

    public void LateFrame(float seconds)
    {
        if (world.race is not { raceView: { } race, playerRaceCar: { } player } || Stage.Drawing.Camera is not { } camera) return;
        foreach (RaceCarAiView rival in race.aiCars)
        {
            if (driven == null) rival.quorv.Particles?.ClearAir(); // of whoever comes in last one would see nothing but their dust
            bool isInWay = driven?.cameraMode is null or Quorv_Camera.CameraMode.TPS && IsBetween(rival.Transform, camera.Transform.Position, player.quorv.Transform.PointToWorld(middle));
            if (isInWay == hidden.Exists(one => one.Rival == rival)) continue;
            if (isInWay) Hide(rival);
            else Show(rival);
        }
    }

    protected override void OnEnabled() => driven = Object.Get<Quorv_Camera>();

    protected override void OnDisabled()
    {
        while (hidden.Count > 0) Show(hidden[^1].Rival);
    }

    /// <summary>Or the eye is right above him.</summary>
    static bool IsBetween(Transform car, Vector3 eye, Vector3 goal)
    {
        if ((car.Position - eye).LengthSquared() > Near * Near) return false;
        (eye, goal) = (car.PointToLocal(eye) - middle, car.PointToLocal(goal) - middle);
        if (MathF.Abs(eye.X) < half.X && MathF.Abs(eye.Z) < half.Z) return true;
        float far = Vector3.Distance(eye, goal);
        for (float at = 0; at < far; at += Step)
        {
            Vector3 place = Vector3.Abs(Vector3.Lerp(eye, goal, at / far));
            if (place.X < half.X && place.Y < half.Y && place.Z < half.Z) return true;
        }
        return false;
    }

    void Hide(RaceCarAiView rival)
    {
        rival.Object.GetInTree(views);
        foreach (MeshView view in views)
        {
            if (!view.Enabled) continue;
            view.Enabled = false;
            hidden.Add((rival, view));
        }
        views.Clear();
    }

    void Show(RaceCarAiView rival)
    {
        foreach ((RaceCarAiView whose, MeshView view) in hidden)
            if (whose == rival && view.IsAlive())
                view.Enabled = true;
        hidden.RemoveAll(one => one.Rival == rival);
    }
}
