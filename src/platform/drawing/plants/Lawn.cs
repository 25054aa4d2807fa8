using System.Numerics;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// Grass around the camera, where the blue of a map tells it to grow, a pixel for each metre. Tufts that fall behind are
/// planted anew ahead, always the same ones at the same place. The lowest tier has only the simple version, and not as far.
/// </summary>
public sealed class Lawn : Component, ILateFrame
{
    const int PlantedInAFrame = 64, LookedAtInAFrame = 24;
    const float Above = 40, Below = 80, Sunk = 0.04f, Cabin = 2;

    /// <summary>What stands lower than that above a tuft lies on it.</summary>
    internal const float Blade = 0.7f;

    internal static readonly HitFilter heavy = new(LayerMask.Of(Layer.CarBody, Layer.CarPart, Layer.RaceCar, Layer.Wheel), WithTriggers: false);

    /// <summary>Inside cars: an open trunk has a floor that only the eye meets.</summary>
    static readonly HitFilter rooms = new(LayerMask.Of(Layer.Interface));

    /// <summary>In metres: the near version up to the first, the simple one up to the second.</summary>
    public float Near = 13, Far = 42;

    /// <summary>At the lowest tier.</summary>
    public float Low = 26;

    /// <summary>Between two tufts, near and far away.</summary>
    public float NearGap = 0.85f, FarGap = 1.6f;

    public Texture Map = null!;
    public Template Model = null!;

    /// <summary>Where the map's south-western corner lies, in metres east and north.</summary>
    public Vector2 Corner;

    /// <summary>What it grows on; whatever else is above that keeps it down. Without one, all ground with the <see cref="Surface"/>.</summary>
    public Collider? Ground;
    public Surface? Surface;

    /// <summary>Its name in the model, in as many kinds as there are numbers behind it.</summary>
    public string Plant = "grass";

    Ring[] rings = [];
    bool wasLow;
    Task<(byte[] Weights, int Width, int Height)>? reading;
    byte[] weights = [];
    int width, height;

    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        reading ??= Task.Run(Read);
        if (!reading.IsCompleted) return;
        bool isLow = Stage.Drawing.Quality.Tier == 1;
        if (rings.Length == 0 || isLow != wasLow) Prepare(isLow);
        int left = PlantedInAFrame;
        foreach (Ring ring in rings) ring.Follow(this, camera.Transform.Position, ref left);
        rings[0].Flatten(Stage.Physics, camera.Transform.Position);
    }

    (byte[] Weights, int Width, int Height) Read()
    {
        using SKBitmap map = Map.Decode();
        var blue = new byte[map.Width * map.Height];
        ReadOnlySpan<byte> pixels = map.GetPixelSpan();
        for (int i = 0; i < blue.Length; i++) blue[i] = pixels[i * 4 + 2];
        return (blue, map.Width, map.Height);
    }

    void Prepare(bool isLow)
    {
        foreach (Ring ring in rings) ring.Clear();
        wasLow = isLow;
        (weights, width, height) = reading!.Result;
        List<Mesh> near = [], far = [];
        float sway = 0;
        for (int kind = 0; Model.Root.FindBelow($"{Plant} {kind}") is { } plant; kind++)
        {
            sway = plant.Get<Extras>()?.Number("sway") ?? 0;
            near.Add(LitLikeGround(plant));
            far.Add(LitLikeGround(Model.Root.FindBelow($"{Plant} {kind} far")!));
        }
        rings = isLow ? [new Ring(Object, [.. far], FarGap, 0, Low, 0)] : [new Ring(Object, [.. near], NearGap, 0, Near, sway), new Ring(Object, [.. far], FarGap, Near, Far, sway)];
    }

    /// <summary>Blades with a dark side of their own would stand out as dots.</summary>
    static Mesh LitLikeGround(SceneObject plant)
    {
        Mesh mesh = plant.Get<MeshView>()!.Mesh!;
        MeshVertex[] vertices = [.. mesh.Vertices];
        for (int i = 0; i < vertices.Length; i++) vertices[i] = vertices[i].MovedTo(vertices[i].Position, Vector3.UnitY);
        return new Mesh(vertices, [.. mesh.Triangles], mesh.Parts, mesh.Slots) { Shade = mesh.Shade };
    }

    /// <summary>The first row of a picture is the north.</summary>
    float WeightAt(float east, float north) => Weight(east - Corner.X, north - Corner.Y);

    float Weight(float east, float north) =>
        east >= 0 && north >= 0 && (int)east < width && (int)north < height ? weights[(height - 1 - (int)north) * width + (int)east] / 255f : 0;

    bool GrowsOn(Collider collider) => Ground == null ? collider.Surface == Surface : collider == Ground;

    /// <summary>A square of places that moves along with the camera: what leaves it on one side comes in on the other.</summary>
    sealed class Ring
    {
        readonly Mesh[] kinds;
        readonly float gap;
        readonly int side;
        readonly MeshView[] tufts;
        readonly (int East, int North)[] places;
        int next, nextFlat;

        public Ring(SceneObject parent, Mesh[] kinds, float gap, float from, float to, float sway)
        {
            (this.kinds, this.gap, side) = (kinds, gap, (int)(2 * to / gap) + 1);
            (tufts, places) = (new MeshView[side * side], new (int, int)[side * side]);
            Array.Fill(places, (int.MinValue, 0));
            for (int i = 0; i < tufts.Length; i++) tufts[i] = parent.AddChild("tuft").Add(new MeshView { ShownFrom = from, ShownUntil = to, Sway = sway, CastsShadow = false });
        }

        public void Follow(Lawn lawn, Vector3 eye, ref int left)
        {
            int east = (int)MathF.Floor(eye.X / gap) - side / 2, north = (int)MathF.Floor(eye.Z / gap) - side / 2;
            for (int seen = 0; seen < tufts.Length && left > 0; seen++, next = (next + 1) % tufts.Length)
            {
                var wanted = (At(next % side, east), At(next / side, north));
                if (places[next] == wanted) continue;
                places[next] = wanted;
                if (Grow(lawn, tufts[next], wanted.Item1, wanted.Item2, eye.Y)) left--;
            }
        }

        /// <summary>No blades stand up through the floor of a parked car. They do again when it has gone.</summary>
        public void Flatten(Physics physics, Vector3 eye)
        {
            // Who drives is over the next ones before their turn comes.
            for (int east = (int)MathF.Floor((eye.X - Cabin) / gap); east * gap < eye.X + Cabin; east++)
                for (int north = (int)MathF.Floor((eye.Z - Cabin) / gap); north * gap < eye.Z + Cabin; north++)
                    Flatten(physics, tufts[Slot(north) * side + Slot(east)]);
            for (int looked = 0, seen = 0; looked < LookedAtInAFrame && seen < tufts.Length; seen++, nextFlat = (nextFlat + 1) % tufts.Length)
            {
                MeshView tuft = tufts[nextFlat];
                if (tuft.Mesh == null) continue;
                Flatten(physics, tuft);
                looked++;
            }
        }

        static void Flatten(Physics physics, MeshView tuft)
        {
            if (tuft.Mesh != null) tuft.Enabled = !physics.Ray(tuft.Transform.Position, Vector3.UnitY, Blade, heavy, out _) && !physics.Ray(tuft.Transform.Position, Vector3.UnitY, Blade, rooms, out _);
        }

        public void Clear()
        {
            foreach (MeshView tuft in tufts) tuft.Object.Destroy();
        }

        int At(int slot, int first) => first + Slot(slot - first);

        int Slot(int place) => (place % side + side) % side;

        /// <summary>False where it was clear without a look at the ground.</summary>
        bool Grow(Lawn lawn, MeshView tuft, int east, int north, float eyes)
        {
            float x = (east + Chance(east, north, 12.9898f, 78.233f)) * gap, z = (north + Chance(east, north, 39.346f, 11.135f)) * gap;
            float share = Chance(east, north, 73.156f, 52.235f), kind = Chance(east, north, 26.651f, 91.771f);
            tuft.Mesh = null;
            if (share >= lawn.WeightAt(x, z) * 0.92f) return false;
            if (!lawn.Stage.Physics.Ray(new Vector3(x, eyes + Above, z), -Vector3.UnitY, Above + Below, new HitFilter(LayerMask.Of(Layer.Ground), WithTriggers: false), out Hit ground) || !lawn.GrowsOn(ground.Collider)) return true;
            tuft.Mesh = kinds[(int)(kind * kinds.Length)];
            tuft.Transform.SetPose(ground.Point - Vector3.UnitY * Sunk, Quaternion.CreateFromAxisAngle(Vector3.UnitY, kind * MathF.Tau));
            tuft.Transform.LocalScale = new Vector3(0.75f + 0.9f * share);
            return true;
        }

        /// <summary>The same number for the same place, from 0 to 1.</summary>
        static float Chance(int i, int j, float a, float b)
        {
            double value = Math.Abs(Math.Sin(i * (double)a + j * (double)b) * 43758.5453);
            return (float)(value - Math.Floor(value));
        }
    }
}
