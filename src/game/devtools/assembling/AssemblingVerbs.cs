/*
 * Gives demos two verbs for the car: one checks its progress in whole percent, the other turns the
 * camera to a part and clicks it.
 */
namespace Kestrum;

/// <summary>What demos can expect of the car as a whole.</summary>
[DemoVerbs]
static class AssemblingVerbs
{
    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Expect("progress NUMBER", step => MathF.Floor(Car.progress * 100) == step.Number),
        new("tap TEXT", Tap),
    ];

    /// <summary>Turns the view until the mouse is on the part, and clicks.</summary>
    static IEnumerator<Wait> Tap(DemoStep step)
    {
        MainCarPart part = GameWorld.Self.mainCarView?.Assembler?.GetCurrentPart(step.Text) ?? throw new DemoFailure($"the car has no '{step.Text}'");
        Camera view = Stage.Current.Drawing.Camera!;
        (Vector3 eye, Vector3 pointed) = view.RayAt(Stage.Current.Input.Pointer);
        // The mouse stays where it is and the view turns by the difference between two directions.
        // If the mouse's ray points to 10 degrees and the part lies at 25, the view turns by 15.
        view.Transform.LocalAngles += AnglesOf(part.Transform.PointToWorld(part.Object.GetInTree<MeshView>()!.Mesh!.Bounds.Center) - eye) - AnglesOf(pointed);
        yield return Wait.Frame;
        yield return Wait.Frame;
        Stage.Current.Input.Hold(Key.LeftButton, true);
        yield return Wait.Frame;
        Stage.Current.Input.Hold(Key.LeftButton, false);
        yield return Wait.Frame;
    }

    /// <summary>
    /// Pitch and yaw in degrees; upwards is negative, so (0, 1, 1) gives a pitch of -45.
    /// </summary>
    static Vector3 AnglesOf(Vector3 way) => new Vector3(-MathF.Asin(way.Y / way.Length()), MathF.Atan2(way.X, way.Z), 0) * (180 / MathF.PI);

    static CarData Car => GameWorld.Self.mainCarView?.carData ?? throw new DemoFailure("there is no car here");
}
