namespace Kestrum;

/// <summary>Whoever drives between the player's car and the view from behind it would fill his picture with a roof, so one looks through him.</summary>
public sealed class RivalsBeforeEyes : Component, ILateFrame
{
    const float Near = 8, Step = 0.4f; // metres

    static readonly Vector3 half = new(1.1f, 0.9f, 2.4f), middle = new(0, 0.7f, 0); // of a car, in metres

    [Handed] readonly IWithRace world = null!;

    readonly List<(RaceCarAiView Rival, MeshView View, List<Material> Materials, Dictionary<string, MaterialChange> Changes)> clear = [];
    readonly List<MeshView> views = [];

    [MainField] public Material glass = null!;

    Quorv_Camera View => field ??= Object.Get<Quorv_Camera>()!;

    /// <summary>After the view has moved.</summary>
    public override int FrameOrder => 5_300;

    public void LateFrame(float seconds)
    {
        if (world.race is not { raceView: { } race, playerRaceCar: { } player } || Stage.Drawing.Camera is not { } camera) return;
        foreach (RaceCarAiView rival in race.aiCars)
        {
            bool isInWay = View.cameraMode == Quorv_Camera.CameraMode.TPS && IsBetween(rival.Transform, camera.Transform.Position, player.quorv.Transform.PointToWorld(middle));
            if (isInWay == clear.Exists(one => one.Rival == rival)) continue;
            if (isInWay) BecomeClear(rival);
            else BecomeSolid(rival);
        }
    }

    protected override void OnDisabled()
    {
        while (clear.Count > 0) BecomeSolid(clear[^1].Rival);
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

    void BecomeClear(RaceCarAiView rival)
    {
        rival.Object.GetInTree(views);
        foreach (MeshView view in views)
        {
            clear.Add((rival, view, view.Materials, view.Changes));
            (view.Materials, view.Changes) = ([glass], []);
        }
        views.Clear();
    }

    void BecomeSolid(RaceCarAiView rival)
    {
        foreach (var one in clear)
            if (one.Rival == rival && one.View.IsAlive())
                (one.View.Materials, one.View.Changes) = (one.Materials, one.Changes);
        clear.RemoveAll(one => one.Rival == rival);
    }
}
