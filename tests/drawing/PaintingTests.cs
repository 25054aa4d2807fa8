/*
 * Paints into textures on the graphics side and reads the pixels back, first with the painter
 * alone and then through a PaintableSurface that reports how clean it is. Both tests open a window
 * and show the stage in it before they paint. Blank and LeftHalf supply textures and a simple
 * mesh, and AssertPixel compares a single pixel.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Needs a screen, as ./test provides it.</summary>
sealed class ScreenFactAttribute : FactAttribute
{
    /// <summary>
    /// A fact with Skip set is reported as skipped instead of run. That happens on macOS, and on
    /// Linux when DISPLAY is missing or empty.
    /// </summary>
    public ScreenFactAttribute()
    {
        if (OperatingSystem.IsMacOS() || (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))) Skip = "there is no screen to open a window on";
    }
}

// A window wants the machine to answer at once.
[Collection("alone")]
public class PaintingTests
{
    [ScreenFact]
    public void WhatIsPaintedIsThereAtOnce()
    {
        using var window = Window.Open(new WindowOptions { Title = "Painting", Width = 64, Height = 64 });
        using var test = new TestStage();
        window.Show(test.Stage);
        TexturePainter painter = test.Stage.Drawing.Painter;
        RenderTexture ground = Blank(), copy = Blank(), mask = Blank();

        painter.Clear(ground, new Color(1, 0.5f, 0, 0));
        // The place wraps round: 1.25 counts as 0.25. In 64 x 32 pixels the center is therefore at
        // column 16, row 8.
        painter.Paint(ground, new Vector2(0.25f, 1.25f), 0.125f, new Color(0, 0, 1), softness: 0);
        painter.Copy(ground, copy);
        AssertPixel(copy, 16, 8, 0, 0, 255, 255);
        AssertPixel(copy, 16, 24, 255, 128, 0, 0); // the first row is the upper one
        // The spot is 8 pixels in radius, an eighth of the width, so it covers about 201 of 2048
        // pixels, or 0.098. Within the mask it is 201 of 1024, or 0.196.
        Assert.InRange(painter.Coverage(copy), 0.085f, 0.11f);

        painter.Clear(mask, default);
        painter.Fill(mask, LeftHalf(), 0, Color.White);
        Assert.InRange(painter.Coverage(copy, mask), 0.17f, 0.22f);
        Assert.Throws<ArgumentException>(() => painter.Copy(copy, copy));

        // A cloud in the world reaches the near end of the panel alone.
        MeshView panel = test.Add("panel").Add(new MeshView { Mesh = LeftHalf() });
        panel.Transform.Position = new Vector3(5, 0, 0);
        painter.Clear(ground, default);
        painter.Spray(ground, panel, "paint", new Cloud(new Vector3(5, 0.5f, 0), 0.4f), new Color(0, 1, 0));
        // The cloud's middle is at the panel's left edge. Column 1 is about 0.02 m from it, column
        // 30 about 0.48 m and so beyond the radius of 0.4.
        AssertPixel(ground, 1, 16, 0, 255, 0, 255);
        AssertPixel(ground, 30, 16, 0, 0, 0, 0);

        // What is thick stays where less comes on top, until somebody levels it.
        RenderTexture heights = new() { Width = 64, Height = 32, IsPlain = true };
        var spot = new Cloud(new Vector3(5, 0.5f, 0), 0.4f);
        painter.Clear(heights, default);
        painter.Raise(heights, panel, "paint", spot, 0.8f);
        painter.Raise(heights, panel, "paint", spot, 0.4f);
        // 0.8 * 255 = 204 survives the lower 0.4. Spraying black at half strength then brings it
        // down to 102.
        AssertPixel(heights, 1, 16, 204, 0, 0, 255);
        painter.Spray(heights, panel, "paint", spot, new Color(0, 0, 0, 0.5f));
        AssertPixel(heights, 1, 16, 102, 0, 0, 255);
    }

    [ScreenFact]
    public void ASignIsCleanWhenWaterHasBeenAllOverIt()
    {
        using var window = Window.Open(new WindowOptions { Title = "Washing", Width = 64, Height = 64 });
        using var test = new TestStage(GameContent.Open());
        window.Show(test.Stage);
        SceneObject sign = test.Stage.Content.Template("models/land_signs/sign swans").Spawn();
        PaintableSurface surface = sign.Add(new PaintableSurface { slot = "signs", dirt = new MaterialChange { Dirt = 2 } });
        int told = 0;
        surface.OnDirtinessChanged += _ => told++;
        test.Run(30);
        // The surface has settled at 0 without telling anybody; only a change counts.
        Assert.Equal((0f, 0), (surface.Cleanliness, told));

        surface.Paint(new Cloud(new Vector3(0, 2.35f, 0), 0.5f), strength: 1);
        test.Run(30);
        Assert.InRange(surface.Cleanliness, 0.1f, 0.6f);
        Assert.Equal(1, told);
        surface.Paint(new Cloud(new Vector3(0, 1.9f, 0), 3), strength: 1);
        test.Run(30);
        Assert.Equal(1, surface.Cleanliness);
    }

    static RenderTexture Blank() => new() { Width = 64, Height = 32 };

    static Mesh LeftHalf()
    {
        Vector2[] places = [new(0, 0), new(0.5f, 0), new(0.5f, 1), new(0, 1)];
        // Each place is both position and texture coordinate, so a point on the mesh can be turned
        // straight into a pixel.
        return new Mesh([.. places.Select(place => new MeshVertex(new Vector3(place, 0), Vector3.UnitZ, place))], [0, 1, 2, 0, 2, 3], [new MeshPart(0, 0, 6)], [new MeshSlot("paint", new Material())]);
    }

    static void AssertPixel(RenderTexture texture, int x, int y, params int[] expected)
    {
        var pixels = new byte[texture.Width * texture.Height * 4];
        texture.Read(pixels);
        // Four bytes a pixel, row after row; one step either way is allowed for rounding.
        for (int i = 0; i < 4; i++) Assert.InRange(pixels[(y * texture.Width + x) * 4 + i], expected[i] - 1, expected[i] + 1);
    }
}
