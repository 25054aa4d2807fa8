using System.Runtime.CompilerServices;

namespace Kestrum;

/// <summary>Makes parts of the model's pieces: solid, with their bolts, and each knowing its place.</summary>
static class PartMaker
{
    const string FuelCap = "fuel cap";

    /// <summary>Bolts that one turns from outside, in metres: how far outside one begins to look for the face, and how deep a tight head sits in it.</summary>
    const float BeforeFace = 0.6f, Sunk = 0.004f;

    /// <summary>One knows a car by them. In metres: who walks round it looks at them from so far.</summary>
    static readonly string[] face = ["grille", "light fl", "light fr", CarAssembler.PlaceId_SteeringWheel];
    const float FaceKnownFrom = 8;

    static readonly ConditionalWeakTable<Mesh, CollisionMesh> wheels = [];
    static readonly string[] boltedFromOutside = ["bumper front", "bumper back", FuelCap];

    public static void Make(CarModel car)
    {
        foreach (CarDetailStateConfig place in car.Config.partsConfigs)
            if (car.Find(place.placeId) is { } node)
            {
                MainCarPart part = MakePart(node, place);
                part.nameId = car.Config.names.GetValueOrDefault(place.placeId, part.nameId);
                car.View.carParts.Add(car.Parts[place.placeId] = part);
            }
        if (car.Find("base") is { } shell)
        {
            car.View.bodyRoot = shell;
            shell.Layer = Layer.CarBody;
            shell.Add(new CarBase { entityUID = CarSurfaces.BodyId });
            shell.Add<MeshCollider>();
            PainterOf(shell);
        }
        if (car.Paint is not { } paint) return;
        var painters = new List<MeshPainter>();
        car.Visible.GetInTree(painters, includeInactive: true);
        foreach (MeshPainter painter in painters) painter.SetFactoryColor(paint, car.Metallic);
    }

    public static MainCarPart MakePart(SceneObject node, CarDetailStateConfig place)
    {
        CarPartWithScrews part = MakeKind(node, place.placeId);
        string uid = place.ID == place.placeId ? CarAssembler.StockIdOf(place.ID) : place.ID;
        (part.ID, part.PlaceID, part.nameId, part.entityUID, part.type) = (uid, place.placeId, place.placeId, uid, EntityType.CarPart);
        // First of all: on other layers a mesh is solid triangle by triangle, which takes a second for a car.
        node.Layer = Layer.CarPart;
        part._colliders = [node.Add(new MeshCollider { Mesh = part is WheelCarPart ? WithTire(node) : null })];
        part.Screws = [.. node.Children.Where(child => child.Name.Contains(ScrewView.Mark, StringComparison.Ordinal)).Select(MakeBolt)];
        if (place.placeId is CarAssembler.PlaceId_SteeringWheel or FuelCap)
            foreach (ScrewView bolt in part.Screws) bolt.IsCapped = true;
        MeshView? view = node.Get<MeshView>();
        if (face.Contains(place.placeId)) view?.KeepsFaceUntil = FaceKnownFrom;
        if (boltedFromOutside.Contains(place.placeId) && view != null)
            foreach (ScrewView bolt in part.Screws) SeatOnFace(bolt.Transform, view);
        part._painter = PainterOf(node);
        part._canPaint = part._painter != null;
        return part;
    }

    /// <summary>In the color of the car, as far as it wears any.</summary>
    public static MainCarPart MakeBought(SceneObject node, CarDetailStateConfig place, MeshPainter? car)
    {
        MainCarPart part = MakePart(node, place);
        GripMaker.Find(part);
        if (car != null) part._painter?.MatchFactoryColor(car);
        if (node.Children.FirstOrDefault(child => child.Get<Extras>()?.Text("kind") == "pro") is { } dressing)
        {
            node.Add(new UpgradableWheel { proUpgradeObject = dressing });
            dressing.Active = false;
        }
        return part;
    }

    /// <summary>The rim alone would be all that one can point at. Shared by all wheels of a kind.</summary>
    static CollisionMesh? WithTire(SceneObject wheel)
    {
        if (wheel.Get<MeshView>()?.Mesh is not { } rim || wheel.Children.FirstOrDefault(static child => child.Name.StartsWith("tyre", StringComparison.Ordinal)) is not { } tire || tire.Get<MeshView>()?.Mesh is not { } rubber) return null;
        return wheels.GetValue(rim, _ =>
        {
            Matrix4x4 toWheel = tire.Transform.ToWorld * wheel.Transform.ToLocal;
            var points = new List<Vector3>(rim.Vertices.Length + rubber.Vertices.Length);
            foreach (MeshVertex corner in rim.Vertices) points.Add(corner.Position);
            foreach (MeshVertex corner in rubber.Vertices) points.Add(Vector3.Transform(corner.Position, toWheel));
            var triangles = new List<int>(rim.Triangles.Length + rubber.Triangles.Length);
            triangles.AddRange(rim.Triangles);
            foreach (int corner in rubber.Triangles) triangles.Add(rim.Vertices.Length + corner);
            return new CollisionMesh([.. points], [.. triangles]) { Pieces = rim.Pieces };
        });
    }

    /// <summary>The models have them on the far side, where the body hides them from everybody who stands before the car.</summary>
    static void SeatOnFace(Transform bolt, MeshView face)
    {
        Vector3 inward = bolt.Up;
        if (face.IsOn(bolt.Position - inward * BeforeFace, inward * BeforeFace, out float share) && share < 1)
            bolt.SetPose(bolt.Position - inward * (BeforeFace * (1 - share) - Sunk), Quaternion.CreateFromAxisAngle(bolt.Right, MathF.PI) * bolt.Rotation);
    }

    static CarPartWithScrews MakeKind(SceneObject node, string place) => place switch
    {
        CarAssembler.PlaceId_MusicMain => node.Add(new MusicCarPart { musicPartType = EMusicPartType.Main }),
        CarAssembler.PlaceId_MusicAmp => node.Add(new MusicCarPart { musicPartType = EMusicPartType.Amp }),
        CarAssembler.PlaceId_MusicControls => node.Add(new MusicCarPart { musicPartType = EMusicPartType.Controls }),
        _ when GameConstants.WheelsRootIds.Contains(place) => node.Add<WheelCarPart>(),
        _ when node.Get<Extras>()?.Has("open") == true => node.Add<DoorCarPart>(),
        _ => node.Add<CarPartWithScrews>(),
    };

    static ScrewView MakeBolt(SceneObject node, int index)
    {
        node.Layer = Layer.Bolt;
        return node.Add(new ScrewView { screwIndex = index });
    }

    static MeshPainter? PainterOf(SceneObject node)
    {
        var painter = new MeshPainter();
        Collect(node, isTop: true);
        return painter.data.Count == 0 ? null : node.Add(painter);

        void Collect(SceneObject at, bool isTop)
        {
            if (!isTop && at.Get<MainCarPart>() != null || at.Name.Contains(ScrewView.Mark)) return;
            if (at.Get<MeshView>() is { Mesh: { } mesh } view)
            {
                List<string> slots = [.. mesh.Slots.Select(slot => slot.Name).Where(name => name.StartsWith(MeshPainter.Paint, StringComparison.Ordinal)).Distinct()];
                if (slots.Count > 0) painter.data.Add(new MeshPainter.Data { renderer = view, slots = slots });
            }
            foreach (SceneObject child in at.Children) Collect(child, isTop: false);
        }
    }
}
