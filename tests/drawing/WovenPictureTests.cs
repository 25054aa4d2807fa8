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
        using var window = Window.Open(new WindowOptions { Title = "Weaving", Width = Width, Height = Height });
        using var test = new TestStage();
        window.Show(test.Stage);
        Camera camera = test.Add("camera").Add(new Camera { FieldOfView = 60 });
        camera.Transform.Position = new Vector3(0, 0, -5);
        SceneObject car = test.Add("car");
        List<MeshView> poles = [];
        for (int i = 0; i < 24; i++)
        {
            MeshView pole = test.Add("pole").Add(new MeshView { Mesh = Pole(0.02f + 0.005f * i, new Color(i % 3 * 0.5f, i % 4 / 3f, 1 - i % 2)) });
            pole.Object.SetParent(car);
            poles.Add(pole);
            pole.Transform.Position = new Vector3(i * 0.4f - 4.8f, -2, i % 5);
            pole.Transform.LocalAngles = new Vector3(0, 0, i * 7 - 80);
        }

        foreach (int turns in (int[])[2, 4])
        {
            Assert.InRange(Difference(Taken(1, 0), Taken(turns, 0)), 0, 0.06);
            Assert.InRange(Difference(Taken(1, 0.01f), Taken(turns, 0.01f)), 0, 0.6);
        }
        // One's own car sways on its springs, others pass by, and their thin things flickered.
        test.Stage.Drawing.Companions.Add((test.Add("own car").Transform, new Bounds(new Vector3(-0.1f), new Vector3(0.1f))));
        test.Stage.Drawing.Companions.Add((car.Transform, new Bounds(new Vector3(-9), new Vector3(9))));
        foreach (int turns in (int[])[2, 4]) Assert.InRange(Difference(Taken(1, 0.3f, 0.298f), Taken(turns, 0.3f, 0.298f)), 0, 0.25);
        // Nor does what one carries, although it is drawn before all else.
        test.Stage.Drawing.Companions.Clear();
        test.Stage.Drawing.Carried = car.Transform;
        foreach (MeshView pole in poles) pole.IsBeforeAll = true;
        foreach (int turns in (int[])[2, 4]) Assert.InRange(Difference(Taken(1, 0.3f, 0.298f), Taken(turns, 0.3f, 0.298f)), 0, 0.25);

        // The eye ends where it began.
        SKBitmap Taken(int turns, float step, float stepOfCar = 0)
        {
            test.Stage.Drawing.Quality = Quality.Low with { Turns = turns, SmallestScale = 1 };
            for (int i = Settled; i >= 0; i--)
            {
                camera.Transform.Position = new Vector3(i * step, i * step, -5 - i * step);
                car.Transform.Position = new Vector3(i * stepOfCar, i * stepOfCar, -i * stepOfCar);
                window.RunFrame(0.02f);
            }
            string file = Path.GetTempFileName();
            window.TakePicture(file);
            SKBitmap picture = SKBitmap.Decode(file);
            File.Delete(file);
            return picture;
        }
    }

    static double Difference(SKBitmap one, SKBitmap other)
    {
        ReadOnlySpan<byte> first = one.GetPixelSpan(), second = other.GetPixelSpan();
        Assert.Equal(Width * Height * 4, first.Length);
        long sum = 0;
        for (int i = 0; i < first.Length; i++) sum += Math.Abs(first[i] - second[i]);
        return (double)sum / first.Length;
    }

    static Mesh Pole(float width, Color color)
    {
        Vector2[] places = [new(0, 0), new(width, 0), new(width, 4), new(0, 4)];
        return new Mesh([.. places.Select(place => new MeshVertex(new Vector3(place, 0), -Vector3.UnitZ, place))], [0, 2, 1, 0, 3, 2], [new MeshPart(0, 0, 6)], [new MeshSlot("paint", new Material { Glow = color, IsTwoSided = true })]);
    }
}
