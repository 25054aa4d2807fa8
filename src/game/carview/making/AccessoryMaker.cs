/*
 * Puts sockets for plates, a strobe light, toys and speakers on a car, and hangs its inner mirror.
 * Make follows the notes of the model first, then looks at the dashboard, the passenger's seat and
 * the doors, where Surface finds the spot on the mesh itself. MakeSocket and MakeAimable build a
 * socket, and the car's view keeps it. Some of the objects also get a PlaceFixture, by which
 * UIDsContainer carries them over when another part takes the place. A missing windshield,
 * dashboard, seat or door card is passed over quietly.
 */
namespace Kestrum;

/// <summary>Where the player can stick on what he likes: plates, lights, toys, and speakers in the doors.</summary>
static class AccessoryMaker
{
    const string Models = "models/extras/";

    // On the card of a door, low and in front, from its corner.
    const float SpeakerAbove = 0.12f, SpeakerBehind = 0.15f;

    // The inner mirror: the top of its stem above its origin, and how much higher than the eyes that would best be, so that it
    // hides no road.
    const float Stem = 0.025f, AboveEyes = 0.13f, BelowFrame = 0.09f, GlassStep = 0.02f;

    // Before the passenger, on top of the dashboard.
    const float ToyAside = 0.22f;

    // Two vents sit in the middle, two near the doors. A toy hangs clear of the slats.
    const float MiddleVents = 0.3f, BeforeVent = 0.03f, BearOnSeat = 6.2f;

    /// <summary>
    /// The first turns +Z to +Y, the second turns +Z to -Z. MakeSocket applies them before the
    /// rotation of the car.
    /// </summary>
    static readonly Quaternion upward = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2), backward = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
    static readonly Vector3 plateRoom = new(0.46f, 0.13f, 0.06f), dashboardRoom = new(1.2f, 0.08f, 0.22f), mirrorRoom = new(0.12f, 0.2f, 0.12f),
        ventRoom = new(0.1f, 0.12f, 0.08f), seatRoom = new(0.4f, 0.4f, 0.36f);
    /// <summary>
    /// The order counts twice: AddToVents deals these out from low X to high, and AddToySocket
    /// makes the number in a vent's name from the index.
    /// </summary>
    static readonly EToySocket[] airvents = [EToySocket.Airvent, EToySocket.Airvent2, EToySocket.Airvent3, EToySocket.Airvent4];

    public static void Make(CarModel car)
    {
        HangMirror(car);
        TellSide(car, "mirror l", ownSide: 1);
        TellSide(car, "mirror r", ownSide: -1);
        car.View.Accessories.strobeLight = car.View.Object.Add<StrobeLightController>();
        // With the fixture, an exhaust note that hangs directly on a part moves to the part that
        // replaces it.
        foreach (Extras note in car.OfKind("exhaust")) note.Object.Add<PlaceFixture>();
        foreach (Extras note in car.OfKind("socket"))
            switch (note.Text("accepts"))
            {
                case "plate": MakePlace(car, note); break;
                case "strobe": car.View.Accessories.strobeLightSocket = MakeSocket(car, note.Object, EntityType.StrobeLightSocket, note.Transform.Position, upward); break;
                case "toy": AddToySocket(car, note.Object, EToySocket.Mirror, note.Transform.Position); break;
            }
        if (car.Parts.GetValueOrDefault("dashboard") is { } dashboard && dashboard.Object.Get<MeshView>()?.Mesh is { } shape)
        {
            // Surface follows the line both ways, so it may start in the middle of the dashboard
            // and still end on its top.
            AddToySocket(car, dashboard.Object, EToySocket.Dashboard, dashboard.Transform.PointToWorld(Surface(shape, shape.Bounds.Center with { X = ToyAside }, Vector3.UnitY)));
            AddToVents(car, dashboard.Object, shape);
        }
        AddToSeat(car);
        foreach (DoorCarPart door in car.View.Doors.allDoors)
            if (car.Find($"{door.PlaceID} card") is { } card && card.Get<MeshView>()?.Mesh is { } surface)
                AddSpeakerSocket(car, door, card, surface);
    }

    /// <summary>
    /// Onto the glass, where the driver sees it without turning his head, and with it what hangs there. It comes off with the
    /// windshield.
    /// </summary>
    static void HangMirror(CarModel car)
    {
        if (car.Find("rear mirror") is not { } mirror || car.Find("head") is not { } head || car.Parts.GetValueOrDefault("windshield") is not { } glass || glass.Object.Get<MeshView>()?.Mesh is not { } pane) return;
        Transform visible = car.Visible.Transform;
        // Heights are compared in the space of the visible car, so it does not matter how the car
        // stands in the world.
        float best = visible.PointToLocal(head.Transform.Position).Y + AboveEyes;
        Vector3 spot = default;
        // Goes over the glass from its rear edge to the front in steps of 2 cm, and keeps the last
        // spot before the glass sinks below the best height. The first spot found is taken even if
        // it is already too low, so a low windshield still gets its mirror.
        for (float z = pane.Bounds.Min.Z + BelowFrame; z < pane.Bounds.Max.Z; z += GlassStep)
        {
            Vector3 above = Surface(pane, new Vector3(0, pane.Bounds.Min.Y - 1, z), Vector3.UnitY);
            // The line starts 1 m below the glass and Surface gives back that start on a miss, so
            // a point lower than the glass means that there is none here.
            if (above.Y < pane.Bounds.Min.Y) continue;
            Vector3 next = visible.PointToLocal(glass.Transform.PointToWorld(above));
            if (spot != default && next.Y < best) break;
            spot = next;
        }
        if (spot == default) return;
        // The origin of the mirror goes below the glass by the length of the stem, so that the top
        // of the stem touches it.
        mirror.Transform.Position = visible.PointToWorld(spot - Vector3.UnitY * Stem);
        mirror.SetParent(glass.Object);
        mirror.GetOrAdd<PlaceFixture>();
        if (mirror.Get<MeshView>()?.Mesh is not { Bounds: var size }) return;
        // A windshield on the floor lies on its mirror.
        size = size.Placed(mirror.Transform.ToWorld * glass.Transform.ToLocal);
        // The bounds went from the mirror's space through the world into that of the glass,
        // because the collider sits on the glass. It begins switched off.
        glass.heldPart.lyingOn = glass.Object.Add(new BoxCollider { Center = size.Center, Size = size.Size, Enabled = false });
    }

    /// <summary>In the mirrors outside one also sees a bit of the car itself.</summary>
    static void TellSide(CarModel car, string place, int ownSide)
    {
        const string Glass = "mirror";
        if (car.Parts.GetValueOrDefault(place) is not { } part) return;
        var views = new List<MeshView>();
        // Hidden views count too, or a mirror that is shown only later would not know its side.
        part.Object.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            if (view.Mesh?.Slots.Any(static slot => slot.Name == Glass) == true)
                view.Change(Glass).OwnSide = ownSide;
    }

    static void MakePlace(CarModel car, Extras note)
    {
        // Only the end of the note's name tells rear from front; a name without "back" makes a
        // front place.
        bool isRear = note.Object.Name.EndsWith("back", StringComparison.Ordinal);
        AccessorySocket socket = MakeSocket(car, note.Object, EntityType.None, note.Transform.Position, isRear ? backward : Quaternion.Identity);
        MakeAimable(socket, plateRoom, default, "plate light", "number_plate_place");
        (socket.positionType, socket.standard) = (isRear ? ENumberPlatePosition.Rear : ENumberPlatePosition.Front, car.Find(isRear ? "plate back" : "plate front"));
        // The place and the plate that belongs there are separate objects, so each needs its own
        // fixture to come along to another part. The car may have no such plate.
        note.Object.Add<PlaceFixture>();
        socket.standard?.Add<PlaceFixture>();
        if (isRear) car.View.Accessories.rearNumberPlateSocket = socket;
        else car.View.Accessories.frontNumberPlateSocket = socket;
    }

    /// <summary>
    /// MakeSocket names a socket after its carrier, so all vents would share one name and uid with
    /// the dashboard's own place. They become "vent 1 place" to "vent 4 place" instead. The box and
    /// the shape depend on the kind: at the mirror and the vents the box reaches down from the
    /// socket, on the seat it stands on it.
    /// </summary>
    static void AddToySocket(CarModel car, SceneObject carrier, EToySocket kind, Vector3 place)
    {
        // It looks at the driver; on a seat it looks where he looks.
        AccessorySocket socket = MakeSocket(car, carrier, EntityType.ToySocket, place, kind == EToySocket.PassengerSeat ? Quaternion.Identity : backward);
        socket.toySocketType = kind;
        // The dashboard has a place of its own as well.
        if (Array.IndexOf(airvents, kind) is >= 0 and var vent) socket.Object.Name = socket.entityUID = $"vent {vent + 1} place";
        (Vector3 room, Vector3 center, string shape) = kind switch
        {
            EToySocket.Mirror => (mirrorRoom, new Vector3(0, -mirrorRoom.Y / 2, 0), "toy heart"),
            EToySocket.Dashboard => (dashboardRoom, new Vector3(ToyAside, 0, 0), "toy duck"), // all of the dashboard, as the toy sees it
            EToySocket.PassengerSeat => (seatRoom, new Vector3(0, seatRoom.Y / 2, 0), "toy bear"),
            _ => (ventRoom, new Vector3(0, -ventRoom.Y / 3, 0), "toy heart"),
        };
        MakeAimable(socket, room, center, shape, "toy_place");
        car.View.Accessories.toySocketList.Add(socket);
    }

    /// <summary>Nothing else on a dashboard is of rubber than what lies behind the slats of its vents.</summary>
    static void AddToVents(CarModel car, SceneObject dashboard, Mesh shape)
    {
        const string Vent = "rubber";
        var vents = new SortedDictionary<int, (Vector3 Min, Vector3 Max)>();
        foreach (MeshPart part in shape.Parts)
        {
            if (shape.Slots[part.Slot].Name != Vent) continue;
            foreach (int corner in shape.Triangles.Slice(part.First, part.Count))
            {
                Vector3 at = shape.Vertices[corner].Position;
                // Numbers the vents by rising X: -0.5 gives 0, -0.1 gives 1, 0.1 gives 2 and 0.5
                // gives 3. The sign of X chooses the pair, the distance from the middle the vent
                // within it.
                int which = (at.X > 0 ? 2 : 0) + (at.X > MiddleVents || at.X < 0 && at.X > -MiddleVents ? 1 : 0);
                // The first corner opens a box of no size, and each further one widens it, so the
                // vent's middle does not depend on how densely its corners lie.
                vents[which] = vents.TryGetValue(which, out (Vector3 Min, Vector3 Max) box) ? (Vector3.Min(box.Min, at), Vector3.Max(box.Max, at)) : (at, at);
            }
        }
        // The dictionary is sorted, so the kinds are dealt out from low X to high. With fewer than
        // four groups the last kinds get no socket.
        foreach (((_, (Vector3 min, Vector3 max)), EToySocket kind) in vents.Zip(airvents))
            AddToySocket(car, dashboard, kind, dashboard.Transform.PointToWorld((min + max) / 2) - car.Visible.Transform.Forward * BeforeVent);
    }

    /// <summary>On the cushion, where a passenger would sit; whatever seat is fitted there.</summary>
    static void AddToSeat(CarModel car)
    {
        if (car.Parts.GetValueOrDefault("seat r") is not { } seat || car.Find("sit passenger") is not { } sits || seat.Object.Get<MeshView>()?.Mesh is not { } shape) return;
        Vector3 middle = seat.Transform.PointToLocal(sits.Transform.Position);
        // The height of the start matters only if the line misses the seat: the toy's place is
        // then at the bottom of the mesh.
        AddToySocket(car, seat.Object, EToySocket.PassengerSeat, seat.Transform.PointToWorld(Surface(shape, middle with { Y = shape.Bounds.Min.Y }, Vector3.UnitY)));
        // AddToySocket has just put the seat's socket at the end of the list, so nothing may be
        // added between that call and these lines.
        car.View.Accessories.toySocketList[^1].shapeScale = BearOnSeat;
        car.View.Accessories.toySocketList[^1].Object.Add<PlaceFixture>();
    }

    static void AddSpeakerSocket(CarModel car, DoorCarPart door, SceneObject card, Mesh surface)
    {
        // A card on the side of negative X faces +X, towards the middle of the car. The direction
        // is then used in the card's own space, so the X axis of a card must run like that of the
        // car.
        bool looksRight = car.Visible.Transform.PointToLocal(card.Transform.Position).X < 0;
        var low = new Vector3(surface.Bounds.Center.X, surface.Bounds.Min.Y + SpeakerAbove, surface.Bounds.Max.Z - SpeakerBehind);
        // The last point on the way inwards lies on the side of the card that faces the cabin, not
        // on the one against the door.
        Vector3 spot = Surface(surface, low, looksRight ? Vector3.UnitX : -Vector3.UnitX);

        // Hangs on the door and not on the card, since the door is the part that gets replaced and
        // the fixture must be its direct child.
        SceneObject made = door.Object.AddChild($"speaker {door.PlaceID}");
        // A quarter turn about Y brings +Z to +X, or to -X on the other side, so the +Z of the
        // speaker points into the cabin.
        made.Transform.SetPose(card.Transform.PointToWorld(spot), card.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, (looksRight ? 1 : -1) * MathF.PI / 2));
        made.Add<PlaceFixture>();
        made.Layer = Layer.PartGhost;
        var collider = new BoxCollider { Size = new Vector3(0.2f, 0.2f, 0.08f), IsTrigger = true, Enabled = false };
        made.Add(collider);
        car.View.Stereo.multiSockets.Add(made.Add(new MultiSocket { entityUID = made.Name, type = EntityType.CarPart, nameId = "speaker_place", carPart = door, collider = collider, shape = $"{Models}mus_dynamic_common" }));
    }

    /// <summary>
    /// Size and center are in the space of the socket, whose axes follow the car. The trigger
    /// begins switched off.
    /// </summary>
    static void MakeAimable(AccessorySocket socket, Vector3 size, Vector3 center, string shape, string name)
    {
        var collider = new BoxCollider { Size = size, Center = center, IsTrigger = true, Enabled = false };
        socket.Object.Layer = Layer.PartGhost;
        socket.Object.Add(collider);
        (socket.collider, socket.shape, socket.nameId) = (collider, Models + shape, name);
    }

    /// <summary>
    /// The place is in world space, and the rotation comes from the car, so a tilted carrier does
    /// not tilt its socket. The uid is the name, so a second socket on the same carrier needs
    /// another one.
    /// </summary>
    static AccessorySocket MakeSocket(CarModel car, SceneObject carrier, EntityType type, Vector3 place, Quaternion turn)
    {
        SceneObject made = carrier.AddChild($"{carrier.Name} place");
        made.Transform.SetPose(place, car.Visible.Transform.Rotation * turn);
        return made.Add(new AccessorySocket { entityUID = made.Name, type = type });
    }

    /// <summary>The last point of a mesh on a line; where it begins, if the line misses.</summary>
    static Vector3 Surface(Mesh mesh, Vector3 from, Vector3 way)
    {
        // Stays at minus infinity until a triangle is hit, which also lets hits behind the start
        // count.
        float farthest = float.NegativeInfinity;
        ReadOnlySpan<MeshVertex> vertices = mesh.Vertices;
        ReadOnlySpan<int> triangles = mesh.Triangles;
        for (int i = 0; i < triangles.Length; i += 3)
        {
            // Solves from + way * t = a + side * u + other * v for each triangle. With way +Y, a
            // start at (0.2, -1, 0.2) and corners (0, 0.5, 0), (1, 0.5, 0) and (0, 0.5, 1), u and
            // v are 0.2 and t is 1.5, which ends at a height of 0.5.
            Vector3 a = vertices[triangles[i]].Position, side = vertices[triangles[i + 1]].Position - a, other = vertices[triangles[i + 2]].Position - a;
            Vector3 across = Vector3.Cross(way, other);
            float size = Vector3.Dot(side, across);
            // The line runs along the triangle, or the triangle has no area; dividing by this
            // would give nonsense.
            if (MathF.Abs(size) < 1e-9f) continue;
            float u = Vector3.Dot(from - a, across) / size, v = Vector3.Dot(way, Vector3.Cross(from - a, side)) / size;
            // Inside the triangle only if u and v are not negative and add up to at most 1. Of all
            // hits the largest t wins.
            if (u >= 0 && v >= 0 && u + v <= 1) farthest = MathF.Max(farthest, Vector3.Dot(other, Vector3.Cross(from - a, side)) / size);
        }
        return float.IsFinite(farthest) ? from + way * farthest : from;
    }
}
