namespace Kestrum;

/// <summary>Looks at a standing car so that all of it lies free of the panel, from the corner of it that no wall is near.</summary>
public sealed class WheelView
{
    /// <summary>As seen from the middle of the car: low, to see how it sits on its wheels.</summary>
    static readonly Vector3 eye = Vector3.Normalize(new Vector3(3, 0.4f, 2.7f));
    static readonly Vector2[] corners = [new(-1, 1), new(1, 1), new(-1, -1), new(1, -1)];

    /// <summary>In meters: bumpers and mirrors reach further than the shell.</summary>
    static readonly Vector3 usualShell = new(1.7f, 0.75f, 4.4f), aroundShell = new(0.2f, 0, 0.4f);

    const float FieldOfView = 46; // degrees
    const float FreeFrom = -0.92f, FreeTo = 0.28f; // of the picture, from its middle to a border
    const float CarAt = -0.24f; // its near end looks larger
    const float MiddleHeight = 0.6f, Room = 0.25f, GlidesIn = 0.5f; // meters, seconds

    SceneObject? view;

    public void Show(CarView car, bool glides)
    {
        Hide();
        (Vector3 place, Quaternion look, _) = corners.Select(corner => From(car, corner)).MaxBy(static one => one.Free);
        view = car.Stage.Scenes.Active.Add("wheel view");
        view.Transform.SetPose(place, look);
        view.Add(new VirtualCamera { FieldOfView = FieldOfView, Priority = 1, BlendSeconds = glides ? GlidesIn : 0 });
    }

    public void Hide()
    {
        if (view.IsAlive()) view.Destroy();
        view = null;
    }

    /// <returns>Also how much of the way there is free.</returns>
    static (Vector3 Place, Quaternion Look, float Free) From(CarView car, Vector2 corner)
    {
        Vector3 middle = car.Transform.PointToWorld(new Vector3(0, MiddleHeight, 0));
        Vector3 way = Vector3.Transform(eye * new Vector3(corner.X, 1, corner.Y), car.Transform.Rotation);
        Vector2 screen = car.Stage.Interface.ScreenSize;
        float border = MathF.Tan(FieldOfView / 2 * MathF.PI / 180) * screen.X / screen.Y, left = FreeFrom * border, right = FreeTo * border;
        Quaternion look = Angles.LookAlong(-way) * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan(-CarAt * border));

        // As the camera sees it: each corner of the car has to lie between the two borders.
        Quaternion toView = Quaternion.Conjugate(look);
        Vector3 ahead = Vector3.Transform(-way, toView), half = ((car.protectCollider?.Size ?? usualShell) + aroundShell) / 2;
        float far = 0;
        foreach (Vector2 end in corners)
        {
            Vector3 seen = Vector3.Transform(Vector3.Transform(new Vector3(half.X * end.X, 0, half.Z * end.Y), car.Transform.Rotation), toView);
            far = MathF.Max(far, MathF.Max((left * seen.Z - seen.X) / (ahead.X - left * ahead.Z), (seen.X - right * seen.Z) / (right * ahead.Z - ahead.X)));
        }

        var walls = new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false, Except: car.Object);
        float free = car.Stage.Physics.SphereCast(middle, Room, way, far, walls, out Hit wall) ? wall.Distance / far : 1;
        return (middle + way * far * free, look, free);
    }
}
