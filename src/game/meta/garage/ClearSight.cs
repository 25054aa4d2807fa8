/*
 * Hides the things that stand between the camera and the car. Whenever the eye has moved,
 * LateFrame first marks each thing that crosses a line to the car, then hides the marked ones and
 * whatever touches them, and shows the rest again. Boxes are measured once in OnStarted, so the
 * listed things must stay where they are.
 */
namespace Kestrum;

/// <summary>From whatever side one looks at the car on show, nothing stands before it.</summary>
[Needs<MenuCameraController>]
public sealed class ClearSight : Component, ILateFrame
{
    /// <summary>In meters, from where the car stands.</summary>
    const float Height = 0.7f, End = 1.3f, Side = 0.8f;

    [Authored, MainField] List<SceneObject> things = [];

    readonly List<Thing> known = [];
    Vector3 lastEye;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1;

    MenuCameraController View => field ??= Object.Get<MenuCameraController>()!;

    protected override void OnStarted()
    {
        foreach (SceneObject thing in things) known.Add(new Thing(thing));
    }

    void ILateFrame.LateFrame(float seconds)
    {
        Vector3 eye = Transform.Position;
        // lastEye is kept only once there is a car, so a still camera goes on trying until one
        // stands there.
        if (eye == lastEye || !View.target.IsAlive()) return;
        lastEye = eye;
        foreach (Thing thing in known) thing.IsBefore = IsBefore(thing, eye, View.target);
        // A loop of its own, because LiesOnHidden reads the marks of all others, which must be
        // those of this eye.
        foreach (Thing thing in known) thing.Show(!thing.IsBefore && !LiesOnHidden(thing));
    }

    static bool IsBefore(Thing thing, Vector3 eye, Transform car)
    {
        // Nine points at one height: along 1 and aside -1 give (-0.8, 0.7, 1.3) in the car's own
        // space.
        for (int along = -1; along <= 1; along++)
            for (int aside = -1; aside <= 1; aside++)
                if (thing.IsBetween(eye, car.PointToWorld(new Vector3(aside * Side, Height, along * End))))
                    return true;
        return false;
    }

    bool LiesOnHidden(Thing thing)
    {
        // Goes by marks, not by what is hidden, so it reaches one step: a vase on a cloth on a
        // marked table stays if it touches only the cloth.
        foreach (Thing other in known)
            if (other.IsBefore && thing.Touches(other))
                return true;
        return false;
    }

    sealed class Thing
    {
        readonly List<MeshView> views = [];
        readonly Bounds[] boxes;
        readonly float[] shownUntil;
        bool isShown = true;

        public bool IsBefore;

        public Thing(SceneObject thing)
        {
            thing.GetInTree(views);
            views.RemoveAll(static view => view.Mesh == null);
            boxes = [.. views.Select(static view => view.Mesh!.Bounds.Placed(view.Transform.ToWorld))];
            shownUntil = [.. views.Select(static view => view.ShownUntil)];
        }

        public bool IsBetween(Vector3 from, Vector3 to)
        {
            // The direction is the whole way to the point, so 1 is the point itself and what lies
            // beyond does not count.
            foreach (MeshView view in views)
                if (view.IsOn(from, to - from, out float distance) && distance < 1)
                    return true;
            return false;
        }

        public bool Touches(Thing other)
        {
            foreach (Bounds box in boxes)
                foreach (Bounds under in other.boxes)
                    if (box.Touches(under))
                        return true;
            return false;
        }

        public void Show(bool shows)
        {
            if (shows == isShown) return;
            isShown = shows;
            for (int i = 0; i < views.Count; i++) views[i].ShownUntil = shows ? shownUntil[i] : 0;
        }
    }
}
