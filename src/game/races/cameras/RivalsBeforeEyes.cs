namespace Kestrum;

/// <summary>Whoever drives right behind the player's car would fill his picture with a roof, so he is not seen while the view is on top of him.</summary>
public sealed class RivalsBeforeEyes : Component, ILateFrame
{
    const float Stays = 0.4f; // metres

    static readonly Vector3 near = new(1.4f, 2.6f, 3.2f); // aside, above and along, from a car's middle

    [Handed] readonly IWithRace world = null!;

    readonly List<(RaceCarAiView Rival, List<MeshView> Views)> hidden = [];

    Quorv_Camera View => field ??= Object.Get<Quorv_Camera>()!;

    /// <summary>After the view has moved.</summary>
    public override int FrameOrder => 5_300;

    public void LateFrame(float seconds)
    {
        if (world.race?.raceView is not { } race || Stage.Drawing.Camera is not { } camera) return;
        foreach (RaceCarAiView rival in race.aiCars)
        {
            int at = hidden.FindIndex(one => one.Rival == rival);
            Vector3 eye = Vector3.Abs(rival.Transform.PointToLocal(camera.Transform.Position)), room = near + new Vector3(at < 0 ? 0 : Stays);
            bool isInWay = View.cameraMode == Quorv_Camera.CameraMode.TPS && eye.X < room.X && eye.Y < room.Y && eye.Z < room.Z;
            if (isInWay && at < 0) Hide(rival);
            else if (!isInWay && at >= 0) Show(at);
        }
    }

    protected override void OnDisabled()
    {
        while (hidden.Count > 0) Show(hidden.Count - 1);
    }

    void Hide(RaceCarAiView rival)
    {
        List<MeshView> views = [];
        rival.Object.GetInTree(views);
        views.RemoveAll(static view => !view.Enabled);
        foreach (MeshView view in views) view.Enabled = false;
        hidden.Add((rival, views));
    }

    void Show(int at)
    {
        foreach (MeshView view in hidden[at].Views)
            if (view.IsAlive())
                view.Enabled = true;
        hidden.RemoveAt(at);
    }
}
