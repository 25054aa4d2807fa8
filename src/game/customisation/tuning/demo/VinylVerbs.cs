/*
 * Gives demos verbs that place vinyls, turn the car and work color controls by feeding pointer or
 * stick input to the stage. Most drags end in Pull, and single clicks in Click; both spread their
 * input over several frames. Positions are in screen pixels, while the texts of the verbs give
 * shares of the screen. A verb that finds nothing to act on throws DemoFailure.
 */
using System.Globalization;

namespace Kestrum;

/// <summary>What demos can do with vinyls, with the mouse as players do it.</summary>
[DemoVerbs]
static class VinylVerbs
{
    /// <summary>
    /// A float, so that i / Frames in Pull is a fraction: the first step is 1/12 of the way, the
    /// last all of it.
    /// </summary>
    const float Frames = 12;

    /// <summary>
    /// Slide takes percent: 40 clicks at 0.4 of the slider's width, halfway up.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("carry the vinyl TEXT", step => Drag(static handles => handles.Middle, _ => Way(step.Text))),
        new("carry the vinyl onto TEXT", step => CarryOnto(PartOf(step.Text))),
        new("pull its corner TEXT", step => Drag(static handles => handles.Corner, _ => Way(step.Text))),
        new("drag it about TEXT", step => DragAbout(Stage.Current.Scenes.FindFirst<PartMovementMenu>() ?? throw new DemoFailure("nothing is being placed"), Way(step.Text))),
        new("turn the car by TEXT", step => Pull(Stage.Current.Drawing.ScreenSize * new Vector2(0.46f, 0.4f), Way(step.Text))),
        new("turn the car to TEXT", step => TurnTo(PartOf(step.Text))),
        new("mix the color TEXT", step => Mix(step.Text)),
        new("slide THING to NUMBER", step => Click((step.Thing.Get<Slider>() ?? step.Thing.GetInTree<Slider>())!, new Vector2(step.Number / 100, 0.5f))),
        .. Photographer.Verbs,
        DemoVerb.Expect("vinyls NUMBER", step => Car.decalsManager.ActiveVinyls.Count == (int)step.Number),
    ];

    static CarView Car => GameWorld.Self.mainCarView ?? throw new DemoFailure("there is no car here");

    static MainCarPart PartOf(string place) => Car.Assembler?.Container.TryGetCurrentCarPart(place) ?? throw new DemoFailure($"the car has no '{place}'");

    /// <summary>Shares of the screen, to the right and up.</summary>
    static Vector2 Way(string text) => text.Split(',') is [var right, var up]
        ? new Vector2(float.Parse(right, CultureInfo.InvariantCulture), float.Parse(up, CultureInfo.InvariantCulture)) * Stage.Current.Drawing.ScreenSize
        : throw new DemoFailure($"'{text}' is no way such as 0.1,-0.2");

    /// <summary>On the strip and on the square, wherever one is open.</summary>
    static IEnumerator<Wait> Mix(string text)
    {
        var pickers = new List<HueColorPicker>();
        Stage.Current.Scenes.FindAll(pickers);
        // Several pickers can exist at once; the first one active in the tree is used.
        if (!Color.TryParse(text, out Color color) || pickers.Find(static one => one.Object.ActiveInTree) is not { } picker) throw new DemoFailure($"no colors are to be seen, or '{text}' is none");
        Vector3 wanted = color.ToHsv();
        // Hue goes up the strip; on the square, saturation goes to the right and brightness up.
        yield return Wait.For(Click(picker.hue, new Vector2(0.5f, wanted.X)));
        yield return Wait.For(Click(picker.sv, new Vector2(wanted.Y, wanted.Z)));
    }

    /// <summary>At a share of its width and height.</summary>
    static IEnumerator<Wait> Click(Control control, Vector2 share)
    {
        Pointers hand = Stage.Current.Interface.Pointers;
        Area area = control.Rect.OnScreen;
        Vector2 place = area.Min + area.Size * share;
        hand.Move(Pointers.LeftButton, place);
        // Move, press and release each get a frame of their own, so that the interface can handle
        // one before the next arrives.
        yield return Wait.Frame;
        hand.Press(Pointers.LeftButton, place);
        yield return Wait.Frame;
        hand.Release(Pointers.LeftButton, place);
        yield return Wait.Frame;
    }

    static IEnumerator<Wait> Drag(Func<VinylHandles, Vector2> where, Func<VinylHandles, Vector2> way)
    {
        if (Stage.Current.Scenes.FindFirst<VinylHandles>() is not { Vinyls.Edited: not null } handles) throw new DemoFailure("there is no vinyl in his hand");
        // Start and way are worked out only now, from the handles just found, so they fit where
        // the vinyl is at this moment.
        yield return Wait.For(Pull(where(handles), way(handles)));
    }

    /// <summary>Onto the middle of a hood, the blade of a wing or a door, below its window, wherever the camera has it.</summary>
    static IEnumerator<Wait> CarryOnto(MainCarPart part)
    {
        const float BelowWindow = 0.18f, OnWing = -0.42f;
        Bounds bounds = part.Object.Get<MeshView>()!.Mesh!.Bounds;
        // The offset is a share of the part's height and is subtracted: 0.18 goes down from the
        // center, while the negative value for the spoiler goes up by 0.42.
        Vector3 middle = part.Transform.PointToWorld(bounds.Center - Vector3.UnitY * (bounds.Size.Y * (part.PlaceID == "spoiler" ? OnWing : BelowWindow)));
        Vector3 seen = Stage.Current.Drawing.Camera!.ToScreen(middle);
        var place = new Vector2(seen.X, seen.Y);
        return DemoHands.HasPad ? Steer(place) : Drag(static handles => handles.Middle, handles => place - handles.Middle);
    }

    /// <summary>With the left stick of a pad.</summary>
    static IEnumerator<Wait> Steer(Vector2 place)
    {
        const float Near = 12, Careful = 80, Least = 0.4f, Patience = 12; // pixels and seconds
        VinylHandles handles = Stage.Current.Scenes.FindFirst<VinylHandles>() ?? throw new DemoFailure("there is no vinyl in his hand");
        double end = Stage.Current.Clock.Seconds + Patience;
        // The way is measured anew each frame, since the vinyl moves under the stick.
        while (place - handles.Middle is var way && way.Length() > Near)
        {
            if (Stage.Current.Clock.Seconds > end) throw new DemoFailure($"the vinyl stays {way} away");
            // The stick eases off near the goal but never below 0.4, so that the vinyl keeps
            // moving: 200 pixels away gives 1, 40 gives 0.5, and 20 would give 0.25 but is raised
            // to 0.4.
            Stage.Current.Input.ReportSticks(Vector2.Normalize(way) * Math.Clamp(way.Length() / Careful, Least, 1), default, 0, 0);
            yield return Wait.Frame;
        }
        Stage.Current.Input.ReportSticks(default, default, 0, 0);
    }

    /// <summary>Drags beside it until that side looks at him.</summary>
    static IEnumerator<Wait> TurnTo(MainCarPart part)
    {
        const float Enough = 12, PerScreen = 400; // degrees
        for (float off = Off(); MathF.Abs(off) > Enough; off = Off())
        {
            // Drags against the error, at most a fifth of the screen width at a time: 40 degrees
            // off gives -0.1 of the width, 100 degrees would give -0.25 and is held at -0.2.
            yield return Wait.For(Pull(Stage.Current.Drawing.ScreenSize * new Vector2(0.5f, 0.25f), new Vector2(Math.Clamp(-off / PerScreen, -0.2f, 0.2f), 0) * Stage.Current.Drawing.ScreenSize));
            yield return Wait.Seconds(0.5f);
        }

        float Off()
        {
            Vector3 middle = Car.visibleRoot.Transform.Position;
            float off = YawOf(Stage.Current.Drawing.Camera!.Transform.Position - middle) - YawOf(part.Transform.PointToWorld(part.Object.Get<MeshView>()!.Mesh!.Bounds.Center) - middle);
            // Brings the difference of two yaws into -180 up to 180, so that the car turns the
            // shorter way. 350 becomes 890, then 170, then -10.
            return (off + 540) % 360 - 180;
        }

        // Zero along positive Z and 90 degrees along positive X.
        static float YawOf(Vector3 way) => MathF.Atan2(way.X, way.Z) * (180 / MathF.PI);
    }

    static IEnumerator<Wait> DragAbout(PartMovementMenu menu, Vector2 way)
    {
        Vector2 before = menu.Handle;
        yield return Wait.For(Pull(before, way));
        // Half the way is enough to pass: after a pull of 100 pixels, the handle must be at least
        // 50 from where it was.
        if (Vector2.Distance(menu.Handle, before) < way.Length() / 2) throw new DemoFailure($"it does not follow the hand: {before} became {menu.Handle}");
    }

    /// <summary>With the left button held, or a finger, which is nowhere before it touches.</summary>
    static IEnumerator<Wait> Pull(Vector2 from, Vector2 way)
    {
        const int Finger = 40;
        Pointers hand = Stage.Current.Interface.Pointers;
        int pointer = Stage.Current.Input.HasTouchScreen ? Finger : Pointers.LeftButton;
        // A mouse pointer is brought to the start first; a finger appears only with its press.
        if (pointer != Finger) hand.Move(pointer, from);
        yield return Wait.Frame;
        hand.Press(pointer, from);
        for (int i = 1; i <= Frames; i++)
        {
            yield return Wait.Frame;
            hand.Move(pointer, from + way * (i / Frames));
        }
        // The same place as the last move, so letting go adds no motion.
        hand.Release(pointer, from + way);
        yield return Wait.Frame;
    }
}
