namespace Kestrum;

/// <summary>Looks at a standing car so that the wheels of its left side lie free of the panel, or those of the other where a wall is too near.</summary>
public sealed class WheelView
{
    // As seen from the car, for its right side.
    static readonly Vector3 wheels = new(0.75f, 0.45f, 0.5f), eye = new(3.8f, 0.9f, 3.2f);

    const float FieldOfView = 46, BesidePanel = 14; // degrees
    const float Room = 0.25f, GlidesIn = 0.5f; // meters, seconds

    SceneObject? view;

    public void Show(CarView car, bool glides)
    {
        Hide();
        (Vector3 from, Vector3 way) = new[] { WayOut(car, -1), WayOut(car, 1) }.MaxBy(static side => MathF.Round(side.Way.Length()));
        view = car.Stage.Scenes.Active.Add("wheel view");
        view.Transform.SetPose(from + way, Angles.LookAlong(-way) * Angles.ToRotation(new Vector3(0, BesidePanel, 0)));
        view.Add(new VirtualCamera { FieldOfView = FieldOfView, Priority = 1, BlendSeconds = glides ? GlidesIn : 0 });
    }

    public void Hide()
    {
        if (view.IsAlive()) view.Destroy();
        view = null;
    }

    static (Vector3 From, Vector3 Way) WayOut(CarView car, float side)
    {
        Vector3 sides = new(side, 1, 1), from = car.Transform.PointToWorld(wheels * sides), way = car.Transform.PointToWorld(eye * sides) - from;
        var walls = new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false, Except: car.Object);
        return (from, car.Stage.Physics.SphereCast(from, Room, way, way.Length(), walls, out Hit wall) ? way * (wall.Distance / way.Length()) : way);
    }
}
