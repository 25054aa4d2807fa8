/*
 * Draws scenes in a real window with TakesTurns on and off and measures how far the two pictures
 * differ. Poles holds the window, the stage and a car made of glowing poles. Its Taken plays a
 * number of frames, with places given by the test, and returns the last one as a bitmap. The tests
 * move the eye, the car or the limbs of a body, switch to film and back, or play for long, and
 * then bound the difference or the range of colors.
 */
using System.Numerics;
using Kestrum.Platform;
using SkiaSharp;

namespace Kestrum.Tests;

// A window wants the machine to answer at once.
[Collection("alone")]
public class WovenPictureTests
{
    /// <summary>
    /// Settled counts the frames before the picture, so seven are drawn in all.
    /// </summary>
    const int Width = 321, Height = 181, Settled = 6;

    /// <summary>Thin poles are what columns and rows that take turns would lose first, and an odd window has half a pixel too many.</summary>
    [ScreenFact]
    public void APictureThatTakesTurnsShowsWhatAWholeOneDoes()
    {
        using var scene = new Poles(i => new Color(i % 3 * 0.5f, i % 4 / 3f, 1 - i % 2));
        Assert.InRange(Difference(0), 0, 0.06);
        // The limits are mean steps per byte out of 255, and a moving eye is allowed more than a
        // still one.
        Assert.InRange(Difference(0.01f), 0, 0.6);
        // One's own car sways on its springs, others pass by, and their thin things flickered.
        scene.Drawing.Companions.Add((scene.Car.Transform, new Bounds(new Vector3(-9), new Vector3(9))));
        // The car goes 0.298 a frame while the eye goes 0.3, so seen from the eye it creeps by
        // only 0.002 along each axis.
        Assert.InRange(Difference(0.3f, 0.298f), 0, 0.25);
        // Nor do the edges of a car fray that passes somebody who stands still.
        Assert.InRange(Difference(0, 0.13f), 0, 0.45);
        // Nor does what one carries, although it is drawn before all else.
        scene.Drawing.Companions.Clear();
        // Companions is emptied first, so that this result rests on Carried alone. The poles hang
        // on the car and move with it.
        scene.Drawing.Carried = scene.Car.Transform;
        foreach (MeshView pole in scene.All) pole.IsBeforeAll = true;
        Assert.InRange(Difference(0.3f, 0.298f), 0, 0.25);

        // The eye ends where it began.
        double Difference(float step, float stepOfCar = 0)
        {
            using SKBitmap whole = Taken(false), woven = Taken(true);
            return Distance(whole, woven);

            // The argument is the number of frames still to come. At 0 each offset is 0, so both
            // pictures show the same view in the end.
            SKBitmap Taken(bool takesTurns) => scene.Taken(takesTurns, Settled, i => (new Vector3(i * step, i * step, -i * step), new Vector3(i * stepOfCar, i * stepOfCar, -i * stepOfCar)));
        }
    }

    /// <summary>Each limb goes its own way, and none may leave dots behind.</summary>
    [ScreenFact]
    public void WhoeverWalksPastAStillEyeHasCleanEdges()
    {
        using var scene = new Poles(static _ => new Color(0.3f, 0.3f, 0.3f));
        Transform[] joints = scene.AddBody(12);
        using SKBitmap whole = Taken(false), woven = Taken(true);
        Assert.InRange(Distance(whole, woven), 0, 0.3);

        SKBitmap Taken(bool takesTurns) => scene.Taken(takesTurns, Settled, frames =>
        {
            // Neighbours part ways: by i % 3 a joint sinks, stays level or rises while it goes
            // sideways. With no frames left each is back at its place of rest.
            for (int i = 0; i < joints.Length; i++) joints[i].LocalPosition = new Vector3(0.05f * frames, 0.03f * frames * (i % 3 - 1), 0);
            return default;
        });
    }

    /// <summary>Play comes back to what it has left: the picture from before the film.</summary>
    [ScreenFact]
    public void AFilmShowsAllPixelsAndPlayTakesTurnsAgain()
    {
        using var scene = new Poles(i => new Color(i % 3 * 0.5f, i % 4 / 3f, 1 - i % 2));
        using SKBitmap whole = Taken(false, isFilm: false), played = Taken(true, isFilm: false), film = Taken(true, isFilm: true), playedAgain = Taken(true, isFilm: false);

        Assert.Equal(0, Distance(whole, film));
        // The lower bound proves that turns are taken again, since a whole picture would differ by
        // 0. The upper one allows hardly more than before the film.
        Assert.InRange(Distance(whole, playedAgain), 0.01, Distance(whole, played) + 0.1);

        SKBitmap Taken(bool takesTurns, bool isFilm)
        {
            scene.Drawing.IsFilm = isFilm;
            return scene.Taken(takesTurns, Settled, i => (new Vector3(i * 0.01f), default));
        }
    }

    /// <summary>Each picture learns from the last one, so a faint error that grew would become a speck of a color that nothing has.</summary>
    [ScreenFact]
    public void ACarThatOneFollowsForLongGetsNoSpecks()
    {
        // No channel comes near black or full brightness here, so a speck stands out at either end
        // of the range.
        using var scene = new Poles(i => i % 2 == 0 ? new Color(0.2f, 0.3f, 0.2f) : new Color(0.5f, 0.4f, 0.5f));
        scene.Drawing.Companions.Add((scene.Car.Transform, new Bounds(new Vector3(-9), new Vector3(9))));

        (byte darkest, byte brightest) = Range(scene.Taken(false, 1, Follow));
        (byte darkestInTurns, byte brightestInTurns) = Range(scene.Taken(true, 100, Follow));

        // One step of play on either side is for rounding. The short run without turns sets the
        // range, and the hundred frames with turns must stay within it.
        Assert.InRange(darkestInTurns, darkest - 1, 255);
        Assert.InRange(brightestInTurns, 0, brightest + 1);

        // The eye and the car advance together by 0.3 a frame, and the car sways by up to 0.04.
        // Both are at the origin in the last frame.
        static (Vector3 Eye, Vector3 Car) Follow(int i) => (new Vector3(0, 0, -0.3f * i), new Vector3(0.04f * MathF.Sin(i * 1.7f), 0.04f * MathF.Sin(i * 2.3f), -0.3f * i));

        // Takes over the bitmap and frees it once its colors are read. All three channels go into
        // one range.
        static (byte Least, byte Most) Range(SKBitmap picture)
        {
            using SKBitmap taken = picture;
            byte[] colors = [.. taken.Pixels.SelectMany(pixel => (byte[])[pixel.Red, pixel.Green, pixel.Blue])];
            return (colors.Min(), colors.Max());
        }
    }

    /// <summary>Somebody who breathes, a wheel that turns, the floor below a car that rises: none may look worse the longer one stands before it.</summary>
    [ScreenFact]
    public void WhatChangesForLongStaysAsCleanAsAtFirst()
    {
        using var scene = new Poles(i => new Color(0.3f, i % 2 * 0.2f, 0.1f));
        // A fixed seed gives the same colors and the same patchwork in each run.
        Random random = new(1);
        Material[] dyes = [.. Enumerable.Range(0, 12).Select(_ => new Material { Color = new Color(0, 0, 0), Roughness = 1, Glow = new Color(Shade(), Shade(), Shade()), IsTwoSided = true })];
        scene.Car.Add(new MeshView { Mesh = Patchwork(dyes, random) });

        // The cases in turn: only the glow changes, the car turns as well, or the eye sways as
        // well.
        foreach ((float turn, float eyeStep) in ((float, float)[])[(0, 0), (1.5f, 0), (0, 0.1f)])
        {
            using SKBitmap whole = scene.Taken(false, 1, Change);
            double early = Difference(20), late = Difference(299);
            // The long run is measured against the short one, not against a fixed limit, so only
            // what piles up over time can fail it.
            Assert.InRange(late, 0, early + 0.4);

            (Vector3 Eye, Vector3 Car) Change(int i)
            {
                // The added 0.3 keeps the glow changing up to the end: the last frame has a
                // strength of about 1.15, not the plain 1.
                foreach (Material dye in dyes) dye.GlowStrength = 1 + 0.5f * MathF.Sin(i * 0.1f + 0.3f);
                scene.Car.Transform.LocalAngles = new Vector3(0, 0, i * turn);
                return (new Vector3(eyeStep * MathF.Sin(i * 0.06f), 0, 0), default);
            }

            double Difference(int frames)
            {
                using SKBitmap woven = scene.Taken(true, frames, Change);
                return Distance(whole, woven);
            }
        }

        float Shade() => 0.1f + 0.2f * random.NextSingle();
    }

    /// <summary>
    /// The mean difference per byte of the pixel data. Both pictures must have the same size and
    /// format, because bytes are compared by their index alone; Taken checks the size.
    /// </summary>
    static double Distance(SKBitmap one, SKBitmap other)
    {
        ReadOnlySpan<byte> first = one.GetPixelSpan(), second = other.GetPixelSpan();
        long sum = 0;
        for (int i = 0; i < first.Length; i++) sum += Math.Abs(first[i] - second[i]);
        return (double)sum / first.Length;
    }

    /// <summary>
    /// Each test makes its own scene and has to dispose it, as it owns both the stage and the
    /// window.
    /// </summary>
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
                // Widths run from 0.02 to 0.135, so the thinnest poles are the hardest to keep
                // when columns and rows take turns.
                MeshView pole = test.Add("pole").Add(new MeshView { Mesh = Pole(0.02f + 0.005f * i, colorOf(i)) });
                pole.Object.SetParent(Car);
                All.Add(pole);
                // The poles spread from -4.8 to 4.4 across and stand in five depths, 5 to 9 before
                // the camera. Their angles run from -80 to 81, so edges of many slopes are tested.
                pole.Transform.Position = new Vector3(i * 0.4f - 4.8f, -2, i % 5);
                pole.Transform.LocalAngles = new Vector3(0, 0, i * 7 - 80);
            }
        }

        /// <summary>Before the poles, with limbs side by side. Each follows a joint of its own.</summary>
        public Transform[] AddBody(int limbs)
        {
            SceneObject body = test.Add("body");
            Transform[] joints = [.. Enumerable.Range(0, limbs).Select(i => body.AddChild($"joint {i}").Transform)];
            List<MeshVertex> corners = [];
            for (int i = 0; i < limbs; i++)
                foreach (Vector2 corner in (Vector2[])[new(0, -1), new(0.2f, -1), new(0.2f, 1), new(0, 1)])
                    corners.Add(new MeshVertex(new Vector3(corner.X + 0.3f * (i - limbs / 2), corner.Y, -1), -Vector3.UnitZ));
            int[] triangles = [.. Enumerable.Range(0, limbs).SelectMany(static i => (int[])[4 * i, 4 * i + 2, 4 * i + 1, 4 * i, 4 * i + 3, 4 * i + 2])];
            // Four corners in a row follow one joint with full weight: corner 9 belongs to joint
            // 2.
            Pull[] pulls = [.. corners.Select(static (_, i) => new Pull(new Vector4(i / 4, 0, 0, 0), Vector4.UnitX))];
            body.Add(Skeleton.Of([.. joints], new Movements()));
            body.Add(new MeshView
            {
                Mesh = new Mesh([.. corners], triangles, [new MeshPart(0, 0, triangles.Length)], [new MeshSlot("cloth", new Material { Glow = new Color(0.9f, 0.5f, 0.1f), IsTwoSided = true })])
                {
                    Skin = new MeshSkin(pulls, [.. joints.Select(static _ => Matrix4x4.Identity)], 0),
                },
            });
            return joints;
        }

        public SceneObject Car { get; }
        public List<MeshView> All { get; } = [];
        public Drawing Drawing => test.Stage.Drawing;

        /// <param name="placesAt">Of the eye and the car, so many frames before the picture.</param>
        public SKBitmap Taken(bool takesTurns, int frames, Func<int, (Vector3 Eye, Vector3 Car)> placesAt)
        {
            // Set before the first frame, so that all frames leading up to the picture are drawn
            // the same way.
            Drawing.Quality = Quality.Low with { TakesTurns = takesTurns, HasWholeFilms = true };
            // Counts down to 0 inclusive, which draws one frame more than the number given. A
            // test's function should therefore give the final places at 0.
            for (int i = frames; i >= 0; i--)
            {
                (Vector3 eye, Car.Transform.Position) = placesAt(i);
                camera.Transform.Position = eye - 5 * Vector3.UnitZ;
                window.RunFrame(0.02f);
            }
            // The picture travels through a temporary file that is removed once decoded. The
            // bitmap belongs to the caller, who must dispose it.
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
        // The origin is the lower left corner, so a pole leans about its foot and not about its
        // middle.
        Vector2[] places = [new(0, 0), new(width, 0), new(width, 4), new(0, 4)];
        return new Mesh([.. places.Select(place => new MeshVertex(new Vector3(place, 0), -Vector3.UnitZ, place))], [0, 2, 1, 0, 3, 2], [new MeshPart(0, 0, 6)], [new MeshSlot("paint", new Material { Glow = color, IsTwoSided = true })]);
    }

    /// <summary>Small squares, each of one of these materials.</summary>
    static Mesh Patchwork(Material[] materials, Random random)
    {
        const int Side = 50;
        const float Size = 0.1f;
        List<MeshVertex> corners = [];
        List<int>[] triangles = [.. materials.Select(_ => new List<int>())];
        for (int i = 0; i < Side * Side; i++)
        {
            int first = corners.Count;
            // Each square has four corners of its own. Together they cover 5 by 5, from -2.5 to
            // 2.5 around the origin.
            foreach (Vector2 corner in (Vector2[])[new(0, 0), new(1, 0), new(1, 1), new(0, 1)])
                corners.Add(new MeshVertex(new Vector3(i % Side - Side / 2 + corner.X, i / Side - Side / 2 + corner.Y, 0) * Size, -Vector3.UnitZ, corner));
            // Triangles are collected by material, because a part has to be one unbroken range of
            // the final list.
            triangles[random.Next(materials.Length)].AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        int start = 0;
        // Gives each part the start from before its own count is added: lists of 12 and 18 entries
        // start at 0 and 12. This works only because the lists are visited once and in order, the
        // same order in which they are joined below.
        MeshPart[] parts = [.. triangles.Select((all, slot) => new MeshPart(slot, (start += all.Count) - all.Count, all.Count))];
        return new Mesh([.. corners], [.. triangles.SelectMany(all => all)], parts, [.. materials.Select((material, i) => new MeshSlot($"dye {i}", material))]);
    }
}
