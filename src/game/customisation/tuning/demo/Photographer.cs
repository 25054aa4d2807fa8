using System.Globalization;

namespace Kestrum;

/// <summary>Somebody with a camera who comes by while the player shows his car. In his pictures are no instruments, and nothing in the game changes for them.</summary>
static class Photographer
{
    static readonly HiddenScreens instruments = new();
    static SceneObject? camera;

    public static DemoVerb[] Verbs =>
    [
        // Meters to the right of the middle of the car, above the road and ahead.
        DemoVerb.Do("photographer at TEXT looks at TEXT", step => Stand(PlaceOf(step.Text), PlaceOf(step.OtherText)), EStepKind.Happens),
        DemoVerb.Do("photographer leaves", _ => Leave(), EStepKind.Happens),
    ];

    static void Stand(Vector3 from, Vector3 what)
    {
        Leave();
        CarView car = GameWorld.Self.mainCarView ?? throw new DemoFailure("there is no car here");
        Camera usual = Stage.Current.Drawing.Camera!;
        camera = car.Object.AddChild("photographer");
        camera.Transform.LocalPosition = from;
        camera.Transform.LocalRotation = Angles.LookAlong(what - from);
        camera.Add(new Camera { Near = 0.1f, Far = usual.Far, Exposure = usual.Exposure, FieldOfView = 42 });
        instruments.Hide();
        Stage.Current.Drawing.IsFilm = true; // no outlines, either
    }

    static void Leave()
    {
        if (camera.IsAlive()) camera.Destroy();
        camera = null;
        instruments.Show();
        Stage.Current.Drawing.IsFilm = false;
    }

    static Vector3 PlaceOf(string text) => text.Split(',') is [var x, var y, var z]
        ? new Vector3(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture), float.Parse(z, CultureInfo.InvariantCulture))
        : throw new DemoFailure($"'{text}' is no place such as 1,0.5,-3");
}
