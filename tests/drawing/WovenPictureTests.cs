using System.Numerics;
using Kestrum.Platform;
using SkiaSharp;

namespace Kestrum.Tests;

// A window wants the machine to answer at once.
[Collection("alone")]
public class WovenPictureTests
{
    const int Width = 321, Height = 181, Settled = 6;

    /// <summary>Thin poles are what columns and rows that take turns would lose first, and an odd window has half a pixel too many.</summary>
    [ScreenFact]
    public void APictureThatTakesTurnsShowsWhatAWholeOneDoes()
    {
        using var scene = new Poles(i => new Color(i % 3 * 0.5f, i % 4 / 3f, 1 - i % 2));
        Assert.InRange(Difference(0), 0, 0.06);
        Assert.InRange(Difference(0.01f), 0, 0.6);
        // One's own car sways on its springs, others pass by, and their thin things flickered.
        scene.Drawing.Companions.Add((scene.Car.Transform, new Bounds(new Vector3(-9), new Vector3(9))));
        Assert.InRange(Difference(0.3f, 0.298f), 0, 0.25);
        // Nor does what one carries, although it is drawn before all else.
        scene.Drawing.Companions.Clear();
        scene.Drawing.Carried = scene.Car.Transform;
        foreach (MeshView pole in scene.All) pole.IsBeforeAll = true;
        Assert.InRange(Difference(0.3f, 0.298f), 0, 0.25);

        // The eye ends where it began.
        double Difference(float step, float stepOfCar = 0)
        {
            using SKBitmap whole = Taken(false), woven = Taken(true);
            ReadOnlySpan<byte> first = whole.GetPixelSpan(), second = woven.GetPixelSpan();
            long sum = 0;
            for (int i = 0; i < first.Length; i++) sum += Math.Abs(first[i] - second[i]);
            return (double)sum / first.Length;

            SKBitmap Taken(bool takesTurns) => scene.Taken(takesTurns, Settled, i => (new Vector3(i * step, i * step, -i * step), new Vector3(i * stepOfCar, i * stepOfCar, -i * stepOfCar)));
        }
    }

    /// <summary>Each picture learns from the last one, so a faint error that grew would become a speck of a color that nothing has.</summary>
    [ScreenFact]
    public void ACarThatOneFollowsForLongGetsNoSpecks()
    {
        using var scene = new Poles(i => i % 2 == 0 ? new Color(0.2f, 0.3f, 0.2f) : new Color(0.5f, 0.4f, 0.5f));
        scene.Drawing.Companions.Add((scene.Car.Transform, new Bounds(new Vector3(-9), new Vector3(9))));

        (byte darkest, byte brightest) = Range(scene.Taken(false, 1, Follow));
        (byte darkestInTurns, byte brightestInTurns) = Range(scene.Taken(true, 100, Follow));

        Assert.InRange(darkestInTurns, darkest - 1, 255);
        Assert.InRange(brightestInTurns, 0, brightest + 1);

        static (Vector3 Eye, Vector3 Car) Follow(int i) => (new Vector3(0, 0, -0.3f * i), new Vector3(0.04f * MathF.Sin(i * 1.7f), 0.04f * MathF.Sin(i * 2.3f), -0.3f * i));

        static (byte Least, byte Most) Range(SKBitmap picture)
        {
            using SKBitmap taken = picture;
            byte[] colors = [.. taken.Pixels.SelectMany(pixel => (byte[])[pixel.Red, pixel.Green, pixel.Blue])];
            return (colors.Min(), colors.Max());
        }
    }

    sealed class Poles : IDisposable
    {
        readonly Window window = Window.Open(new WindowOptions { Title = "Weaving", Width = Width, Height = Height });
        readonly TestStage test = new();
        readonly Camera camera;

        public Poles(Func<int, Color> colorOf)
        {
            window.Show(test.Stage);
            camera = test.Add("camera").Add(new Camera { FieldOfView = 60 });
            Car = test.Add("car");
            for (int i = 0; i < 24; i++)
            {
                MeshView pole = test.Add("pole").Add(new MeshView { Mesh = Pole(0.02f + 0.005f * i, colorOf(i)) });
                pole.Object.SetParent(Car);
                All.Add(pole);
                pole.Transform.Position = new Vector3(i * 0.4f - 4.8f, -2, i % 5);
                pole.Transform.LocalAngles = new Vector3(0, 0, i * 7 - 80);
            }
        }

        public SceneObject Car { get; }
        public List<MeshView> All { get; } = [];
        public Drawing Drawing => test.Stage.Drawing;

        /// <param name="placesAt">Of the eye and the car, so many frames before the picture.</param>
        public SKBitmap Taken(bool takesTurns, int frames, Func<int, (Vector3 Eye, Vector3 Car)> placesAt)
        {
            Drawing.Quality = Quality.Low with { TakesTurns = takesTurns, SmallestScale = 1 };
            for (int i = frames; i >= 0; i--)
            {
                (Vector3 eye, Car.Transform.Position) = placesAt(i);
                camera.Transform.Position = eye - 5 * Vector3.UnitZ;
                window.RunFrame(0.02f);
            }
            string file = Path.GetTempFileName();
            window.TakePicture(file);
            SKBitmap picture = SKBitmap.Decode(file);
            File.Delete(file);
            Assert.Equal((Width, Height), (picture.Width, picture.Height));
            return picture;
        }

        public void Dispose()
        {
            test.Dispose();
            window.Dispose();
        }
    }

    static Mesh Pole(float width, Color color)
    {
        Vector2[] places = [new(0, 0), new(width, 0), new(width, 4), new(0, 4)];
        return new Mesh([.. places.Select(place => new MeshVertex(new Vector3(place, 0), -Vector3.UnitZ, place))], [0, 2, 1, 0, 3, 2], [new MeshPart(0, 0, 6)], [new MeshSlot("paint", new Material { Glow = color, IsTwoSided = true })]);
    }
}
