/*
 * Puts a car on a test road and checks where the player's camera stands, how smoothly it moves and
 * which view is chosen. Apart from the explosion and loose head tests, each test begins with See,
 * which builds the camera rig, registers the car with the scene manager and lets a second pass. A
 * test then drives by inputs or by setting the body's velocity, often after AddWall or a spawned
 * model has put something in the way. Time advances only through the drive's Run, RunUntil and
 * RunFrames, so every measurement depends on how long was run before it. The scene and input
 * managers are reached as shared instances.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// xUnit runs the tests of one collection one after another, which matters here because they go
/// through shared manager instances.
/// </summary>
[Collection(TheWorld.Name)]
public class CarCameraTests
{
    [Theory]
    [InlineData(Quorv_Camera.CameraMode.TPS)]
    [InlineData(Quorv_Camera.CameraMode.FPS)]
    [InlineData(Quorv_Camera.CameraMode.WHEEL)]
    [InlineData(Quorv_Camera.CameraMode.FIXED)]
    [InlineData(Quorv_Camera.CameraMode.CINEMATIC)]
    [InlineData(Quorv_Camera.CameraMode.TOP)]
    public void TheCarGlidesThroughThePictureHoweverLongFramesTake(Quorv_Camera.CameraMode mode)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        camera.ChangeCamera(mode);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(2);

        // The fixed seed gives the same uneven frame lengths on each run, between 8 and 33
        // milliseconds.
        var random = new Random(3);
        Vector3 place = default, speed = default;
        float largestJump = 0;
        for (int frame = 0; frame < 100; frame++)
        {
            float seconds = 0.008f + random.NextSingle() * 0.025f;
            drive.Stage.RunFrames(1, seconds);
            // The car's place is taken in the lens's own space, as it appears in the picture.
            // Dividing by this frame's length makes uneven frames comparable: 0.01 m in 10 ms and
            // 0.03 m in 30 ms are both 1 m/s.
            Vector3 now = lens.PointToLocal(drive.Car.Transform.Position), nowSpeed = (now - place) / seconds;
            // Frame 0 measures its speed from the default place, and frame 1 would be compared
            // with that false speed. Frame 2 is the first with two real speeds.
            if (frame > 1) largestJump = MathF.Max(largestJump, Vector3.Distance(nowSpeed, speed));
            (place, speed) = (now, nowSpeed);
        }
        Assert.Equal(mode, camera.cameraMode);
        Assert.InRange(largestJump, 0, 0.4f); // metres per second
        // This comes after the hundred frames above, so whatever is allocated on first use is not
        // counted.
        Assert.Equal(0, Allocated.By(() => drive.Stage.RunFrames(50, 0.02f)));
    }

    [Fact]
    public void TheKeyLeadsThroughAllViewsAndBack()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        List<Quorv_Camera.CameraMode> seen = [];
        camera.OnCameraModeUpdated += seen.Add;

        // The rig starts in TPS, so six steps pass through the five other views and end where they
        // began.
        for (int i = 0; i < 6; i++) Quorv_InputManager.Instance.ChangeCamera();
        Assert.Equal([Quorv_Camera.CameraMode.FPS, Quorv_Camera.CameraMode.WHEEL, Quorv_Camera.CameraMode.FIXED, Quorv_Camera.CameraMode.CINEMATIC, Quorv_Camera.CameraMode.TOP, Quorv_Camera.CameraMode.TPS], seen);

        (camera.useHoodCameraMode, camera.useWheelCameraMode, camera.useFixedCameraMode, camera.useCinematicCameraMode, camera.useTopCameraMode) = (false, false, false, false, false);
        // With the five other views switched off, a step from TPS has nowhere to go but TPS.
        Quorv_SceneManager.Instance.ChangeCamera();
        Assert.Equal(Quorv_Camera.CameraMode.TPS, camera.cameraMode);
    }

    /// <summary>In a long frame the key goes down and up again.</summary>
    [Fact]
    public void OneLooksBackAsLongAsTheKeyIsDown()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        Input keys = drive.Stage.Input;

        // Without a hold, down and up are both reported before time runs, so the camera must end
        // up looking ahead. The second pass leaves the key down; the up report of the third ends
        // that hold.
        foreach (bool isHeld in (bool[])[false, true, false])
        {
            keys.Report(Key.C, isDown: true);
            if (!isHeld) keys.Report(Key.C, isDown: false);
            drive.Run(0.1f);
            Assert.Equal(isHeld, camera.lookBackNow);
        }
    }

    [Fact]
    public void WheelAndFingersBringTheCarNearerStepByStep()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        float usual = Away();
        Input input = drive.Stage.Input;

        input.ReportWheel(new Vector2(0, 1));
        float near = Away();
        Assert.InRange(near, usual * 0.8f, usual * 0.98f);

        Pinch(0.25f);
        float nearest = Away();
        Assert.InRange(nearest, usual * 0.5f, near * 0.97f);

        // Forty notches are far more than the range allows, so this checks the outer limit: at
        // least half as far again as usual, but not forty steps away.
        for (int i = 0; i < 40; i++) input.ReportWheel(new Vector2(0, -1));
        Assert.InRange(Away(), usual * 1.5f, usual * 2.6f);

        // Reading the distance moves the drive on by four seconds, so that the camera has settled
        // before it is measured.
        float Away()
        {
            drive.Run(4);
            return Vector3.Distance(lens.Position, drive.Car.Transform.Position);
        }

        // One finger rests in the middle while the other moves down from it, starting 0.2 of the
        // picture's height away and going 0.05 further per step. Time runs after each step so that
        // the camera meets the fingers at several distances, and lifting both at the end keeps the
        // gesture from going on.
        void Pinch(float ofPicture)
        {
            Vector2 size = drive.Stage.Drawing.ScreenSize;
            for (float apart = 0.2f; apart < 0.2f + ofPicture; apart += 0.05f)
            {
                input.ReportTouch(1, size * new Vector2(0.5f, 0.5f), true);
                input.ReportTouch(2, size * new Vector2(0.5f, 0.5f + apart), true);
                drive.Run(0.02f);
            }
            input.ReportTouch(1, default, false);
            input.ReportTouch(2, default, false);
        }
    }

    [Fact]
    public void AnExplosionShakesTheViewAndLeavesItWhereItWas()
    {
        using TestDrive drive = new();
        SceneObject view = drive.Stage.Scenes.Active.Add("view");
        view.AddChild("camera").Add<Camera>();
        // Automatic focus is off because it sets the distance and height itself, and these are the
        // values compared below.
        var camera = view.Add(new Quorv_Camera { TPSAutoFocus = false });
        camera.SetTarget(drive.Car);
        (float distance, float height) = (camera.TPSDistance, camera.TPSHeight);
        drive.Run(0.1f);

        // The shake is given the values to swing out to, not offsets. With a distance of 6 it must
        // reach between 8 and 9 and must not dip below 6 on the way.
        camera.StartExplosionShake(distance + 3, height + 1, duration: 0.5f);
        float nearest = distance, farthest = distance;
        drive.RunUntil(() =>
        {
            (nearest, farthest) = (MathF.Min(nearest, camera.TPSDistance), MathF.Max(farthest, camera.TPSDistance));
            return false;
        }, longest: 0.5f);
        Assert.InRange(farthest, distance + 2, distance + 3);
        Assert.Equal(distance, nearest);

        drive.Run(1.2f);
        // Compared without tolerance: the old values must be restored exactly, not just
        // approached, or repeated explosions would shift the view bit by bit.
        Assert.Equal((distance, height), (camera.TPSDistance, camera.TPSHeight));
    }

    [Theory]
    [InlineData(0, 80)] // a parked car may be looked at for as long as one likes
    [InlineData(60, 0)]
    public void AViewTurnedByMouseReturnsBehindTheMovingCar(float speed, float expected)
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        if (speed > 0) (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= speed, longest: 20);
        Input input = drive.Stage.Input;
        input.Hold(Key.RightButton, true);
        // Dragging goes in steps until at least 80 degrees are reached; setting orbitX afterwards
        // removes the overshoot, so that both cases start from the same angle.
        while (camera.orbitX < 80)
        {
            input.ReportPointer(default, new Vector2(20, 0));
            drive.Stage.RunFrames(1, 0.02f);
        }
        camera.orbitX = 80;
        // After one second the view must still be where the mouse left it, even in the moving car.
        // Only within the next three seconds may it swing back behind.
        drive.Run(1);
        Assert.InRange(Side(), 78, 82);
        drive.Run(3);
        Assert.InRange(Side(), expected - 2, expected + 2);

        float Side() => Smooth.AngleBetween(drive.Car.Transform.WorldAngles.Y, camera.Transform.WorldAngles.Y);
    }

    [Fact]
    public void AWallThatOnceHidTheCarDoesNotBarOtherViews()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        // The wall stands between the car and the usual place of the camera, which therefore has
        // to come in front of it: in the car's space its Z must lie between the wall and the car.
        SceneObject wall = AddWall(drive, ahead: -3.5f);
        drive.Run(0.5f);
        Assert.True(camera.occluded);
        Assert.InRange(drive.Car.Transform.PointToLocal(camera.Transform.Position).Z, -3.5f, -1);

        wall.Destroy();
        // The flag from the wall must not outlive it, or the newly chosen view would be dropped at
        // once.
        camera.ChangeCamera(Quorv_Camera.CameraMode.WHEEL);
        drive.Run(0.1f);
        Assert.Equal(Quorv_Camera.CameraMode.WHEEL, camera.cameraMode);

        // The one from ahead gives way before it shows the wall.
        AddWall(drive, ahead: 6);
        drive.Run(0.1f);
        camera.ChangeCamera(Quorv_Camera.CameraMode.CINEMATIC);
        // A single frame has to be enough both to fall back to TPS and to stand behind the car,
        // without gliding there from the front.
        drive.Stage.RunFrames(1, 0.02f);
        Assert.Equal(Quorv_Camera.CameraMode.TPS, camera.cameraMode);
        Assert.InRange(drive.Car.Transform.PointToLocal(camera.Transform.Position).Z, -8, -5);
    }

    /// <summary>One sees the crash, and not the own trunk lid.</summary>
    [Fact]
    public void BeforeAHouseTheFilmCameraKeepsClearOfIt()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        // At 10.4 metres there is room for the camera between car and wall, so the view is kept
        // and only moved closer. The wall at 6 metres in the test above leaves too little.
        AddWall(drive, ahead: 10.4f);
        drive.Run(3);
        camera.ChangeCamera(Quorv_Camera.CameraMode.CINEMATIC);
        drive.Run(1);
        Assert.Equal(Quorv_Camera.CameraMode.CINEMATIC, camera.cameraMode);
        Assert.InRange(drive.Car.Transform.PointToLocal(lens.Position).Z, 5, 9);
    }

    [Fact]
    public void WhoeverRunsIntoSomethingKeepsHisView()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        drive.Run(0.5f);
        float away = Vector3.Distance(camera.Transform.Position, drive.Car.Transform.Position), nearest = away;
        // At 14 m/s the car covers the 16 metres in little more than a second, so the two seconds
        // watched include the crash and what follows.
        AddWall(drive, ahead: 16);
        drive.Driver.handbrakeInput = 0;
        drive.Car.RB.Velocity = new Vector3(0, 0, 14);
        drive.RunUntil(() =>
        {
            nearest = MathF.Min(nearest, Vector3.Distance(camera.Transform.Position, drive.Car.Transform.Position));
            return false;
        }, longest: 2);
        Assert.InRange(nearest, away * 0.8f, away);
    }

    [Fact]
    public void WhoeverIsTakenOutOfAFastDriveSeesHisCarFromBehind()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        drive.Car.RB.Velocity = drive.Car.Transform.Forward * 30;
        drive.Run(0.1f);
        for (float heading = 0; heading < 360; heading += 20)
        {
            // No time runs between the transport and the check, so SetTarget has to place the view
            // by itself. The headings are 20 degrees apart: a view left over from the previous one
            // gives about 0.94 (the cosine of 20) and fails.
            Quorv.Transport(drive.Car, new Vector3(0, 0.3f, 0), Angles.ToRotation(new Vector3(1, heading, 0)));
            camera.SetTarget(drive.Car);
            Assert.InRange(Vector3.Dot(lens.Forward, drive.Car.Transform.Forward), 0.95f, 1);
        }
    }

    [Fact]
    public void ABoardThatFliesPastIsNoWall()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        drive.Run(0.5f);
        float away = Vector3.Distance(camera.Transform.Position, drive.Car.Transform.Position);
        // This wall stands where a fixed one makes the camera come closer. The body marks it as
        // something that moves, and without gravity it stays in place while the view is measured.
        AddWall(drive, ahead: -3.5f).Add(new Body { Mass = 160, HasGravity = false });
        drive.Run(0.5f);
        Assert.Equal(away, Vector3.Distance(camera.Transform.Position, drive.Car.Transform.Position), 0.2f);
    }

    [Fact]
    public void AmongPillarsTheViewGlidesAndNeverEndsInsideOne()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        foreach (Vector3 place in (Vector3[])[new(-3, 2, 0), new(3, 2, 2), new(0, 2, -4)])
        {
            SceneObject pillar = drive.Stage.Scenes.Active.Add("pillar");
            pillar.Transform.Position = place;
            pillar.Add(new BoxCollider { Size = new Vector3(0.4f, 4, 0.4f) });
        }
        drive.Run(1);

        Vector3 before = lens.Position;
        float fastest = 0, nearest = 9;
        // 240 frames of 1.6 degrees make 384, a little more than a full turn, so the view passes
        // all three pillars.
        for (int frame = 0; frame < 240; frame++)
        {
            camera.orbitX += 1.6f; // once round in less than five seconds
            drive.Run(0.02f);
            fastest = MathF.Max(fastest, Vector3.Distance(lens.Position, before) / 0.02f);
            before = lens.Position;
            nearest = MathF.Min(nearest, Vector3.Distance(before, drive.Car.Transform.Position));
            // The car is left out because the view may touch it; triggers are not solid. One slot
            // for results is enough, since a single hit already fails.
            Assert.Equal(0, drive.Stage.Physics.OverlapSphere(before, 0.1f, new HitFilter(LayerMask.All, WithTriggers: false, Except: drive.Car.Object), new Collider[1]));
        }
        // The lower bound proves that the view really went round and did not get stuck at a
        // pillar.
        Assert.InRange(fastest, 8, 20); // meters a second; the way round alone takes ten
        Assert.InRange(nearest, 1, 3.5f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    [InlineData(0.45f)]
    public void APoleBehindTheCarMovesNoView(float aside)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        drive.Run(2);
        Vector3 usual = lens.Position;
        SceneObject pole = drive.Stage.Scenes.Active.Add("pole");
        // The pole stands on the line of sight or just beside it, as near as the walls that do
        // push the camera forward. At 0.22 metres wide it hides too little to be worth a move.
        pole.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(aside, 0, -3));
        pole.Add(new BoxCollider { Size = new Vector3(0.22f, 12, 0.22f) });
        drive.Run(2);
        Assert.InRange(Vector3.Distance(usual, lens.Position), 0, 0.3f);
    }

    [Theory]
    [InlineData(true, 0.2f)]
    [InlineData(false, 2.5f)] // below any other beam it comes closer, but sees it coming
    public void BelowABoardBesideTheRoadTheViewStaysCalm(bool isSeenPast, float mostAtOnce)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        SceneObject board = drive.Stage.Content.Template("models/land_billboards/billboard timm").Spawn();
        board.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0, 0, 20)) with { Y = 0.5f };
        board.Layer = Layer.Ground;
        // The colliders follow the visible shape, so there is open space below the board for car
        // and camera to pass through.
        board.Add(new SolidParts { IsAsItLooks = true });
        if (isSeenPast) board.Add(new SeenPast());
        drive.Driver.handbrakeInput = 0;
        MeshView shown = board.GetInTree<MeshView>()!;
        float before = Away(), most = 0;
        bool wasAside = false;
        for (int frame = 0; frame < 150; frame++)
        {
            // The speed is set anew each frame so that nothing slows the car: 3 seconds at 13 m/s
            // are 39 metres, well past the board at 20. The vertical part is kept for the
            // suspension.
            drive.Car.RB.Velocity = drive.Car.RB.Velocity with { X = 0, Z = 13 };
            drive.Run(0.02f);
            (most, before) = (MathF.Max(most, MathF.Abs(Away() - before)), Away());
            wasAside |= shown.IsAside;
        }
        Assert.InRange(most, 0, mostAtOnce);
        // The board must have been put aside at some moment only if it has SeenPast, and in both
        // cases it must be shown again once passed.
        Assert.Equal((isSeenPast, false), (wasAside, shown.IsAside));

        float Away() => Vector3.Distance(lens.Position, drive.Car.Transform.Position);
    }

    [Theory]
    [InlineData(-2.4f)]
    [InlineData(-3.5f)]
    [InlineData(-5)]
    public void NoWallMakesOneLookStraightDownAtTheRoof(float ahead)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        AddWall(drive, ahead);
        drive.Run(3);
        // The lens's forward Y is minus the sine of its downward tilt, so -0.5 would mean 30
        // degrees. Looking straight down would be 90.
        Assert.InRange(MathF.Asin(-lens.Forward.Y) * (180 / MathF.PI), 5, 36);
    }

    [Fact]
    public void WithAWallBehindTheCarOneLooksOverItsRoof()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        AddWall(drive, ahead: -3.5f);
        drive.Run(3);
        Assert.InRange(drive.Car.Transform.PointToLocal(lens.Position).Y, 2.3f, 3.5f);
    }

    [Fact]
    public void OneLooksOverWhoeverStandsRightBehindTheCar()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _);
        drive.Run(3);
        float usual = lens.Position.Y;
        SceneObject other = drive.Stage.Content.Template("driving/traffic/near_clerk").Spawn();
        // Far enough back not to touch the car, but near the line from the camera to it. The view
        // has to rise by at least a metre, and to sink again once the other is gone.
        other.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0.5f, 0, -5.5f));
        drive.Run(1.5f);
        Assert.InRange(lens.Position.Y - usual, 1, 1.6f);
        other.Destroy();
        drive.Run(1.5f);
        Assert.Equal(usual, lens.Position.Y, 0.1f);
    }

    [Theory]
    [InlineData("driving/traffic/near_clerk")]
    [InlineData("models/town_cars/clerk")] // parked, it is as solid as a wall
    public void WhoeverBacksUpToACarSeesIt(string model)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        SceneObject other = drive.Stage.Content.Template(model).Spawn();
        // A model with a body is left as it is; one without gets solid parts, or the camera would
        // find nothing to avoid.
        if (other.Get<Body>() == null) other.Add(new SolidParts());
        other.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0, 0, -10));
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.brakeInput) = (0, 1);
        drive.Run(1.8f);
        // This is a point on the front of the other car, seen from the lens. It is visible if its
        // angle below the middle is less than half the field of view: 1 metre down at 4 metres
        // away is 14 degrees.
        Vector3 hood = lens.PointToLocal(other.Transform.PointToWorld(new Vector3(0, 0.9f, 1.5f)));
        Assert.InRange(MathF.Atan2(-hood.Y, hood.Z) * (180 / MathF.PI), 0, camera.targetFieldOfView / 2);
    }

    [Fact]
    public void ALowWallBehindTheCarStaysAtTheEdgeOfThePicture()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        Transform wall = AddWall(drive, ahead: -3).Transform;
        wall.Position -= Vector3.UnitY * 4; // of its ten metres one remains
        drive.Run(3);
        // The top is half the wall's height, 5 metres, above its lowered centre, hence 1 metre
        // above the car's own origin. With a field of view of 60 degrees it must lie at least 18
        // below the middle, where 30 is the edge.
        Vector3 top = lens.PointToLocal(wall.Position + Vector3.UnitY * 5);
        Assert.InRange(MathF.Atan2(-top.Y, top.Z) * (180 / MathF.PI), camera.targetFieldOfView * 0.3f, 90);
    }

    [Fact]
    public void WhoeverBacksAlongASlantingHullSeesNoJump()
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out _), car = drive.Car.Transform;
        SceneObject boat = drive.Stage.Content.Template("models/land_cutter").Spawn();
        boat.Transform.SetPose(car.PointToWorld(new Vector3(-1.5f, 0, -14)) with { Y = 0.5f }, Angles.ToRotation(new Vector3(0, 20, 0)));
        boat.Add(new SolidParts { IsAsItLooks = true, IsConvex = true });
        drive.Run(4);
        drive.Driver.handbrakeInput = 0;
        // Heights are taken relative to the car, so that its own bouncing does not count as
        // movement of the view.
        float before = lens.Position.Y - car.Position.Y, fastest = 0, highest = 0;
        for (int frame = 0; frame < 400; frame++)
        {
            // Four seconds back at 2.2 m/s are 8.8 metres along the hull, then the same way
            // forward again, so that both coming under it and leaving it are watched.
            drive.Car.RB.Velocity = car.Forward * (frame < 200 ? -2.2f : 2.2f);
            drive.Run(0.02f);
            float height = lens.Position.Y - car.Position.Y;
            (fastest, highest, before) = (MathF.Max(fastest, MathF.Abs(height - before) / 0.02f), MathF.Max(highest, height), height);
        }
        Assert.InRange(fastest, 0, 4); // metres a second
        Assert.InRange(highest, 1.9f, 3.1f);
    }

    [Fact]
    public void BelowALowRoofTheViewStaysBelowItToo()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        drive.Run(3);
        camera.TPSHeight = 2.6f; // as with a tall car
        SceneObject roof = drive.Stage.Scenes.Active.Add("roof");
        roof.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0, 2, 0));
        roof.Add(new BoxCollider { Size = new Vector3(30, 0.5f, 30) });
        drive.Run(1);
        // The roof's underside lies 2 - 0.25 = 1.75 metres above the car, lower than the 2.6 the
        // camera asks for.
        Assert.InRange(camera.Transform.Position.Y - drive.Car.Transform.Position.Y, 0.5f, 1.75f);
    }

    [Theory]
    [InlineData(5, null, 0)]
    [InlineData(1.5f, true, 0)] // makes room to turn
    [InlineData(5, true, 180)]
    public void OnlyALongWayBackTurnsTheViewRoundAndOnlyWhereItMay(float seconds, bool? turns, float expected)
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        // With null the template's own setting stays, and the first case shows that it does not
        // turn the view.
        camera.TPSAutoReverse = turns ?? camera.TPSAutoReverse;
        (drive.Driver.handbrakeInput, drive.Driver.brakeInput) = (0, 1);
        drive.Run(seconds);
        Assert.InRange(drive.Car.speed, -60, -3);
        // The sign is dropped because a view turned right round may come out as 180 or as -180.
        Assert.InRange(MathF.Abs(Smooth.AngleBetween(drive.Car.Transform.WorldAngles.Y, camera.Transform.WorldAngles.Y)), expected - 2, expected + 2);
    }

    [Fact]
    public void TheRoadsideCameraStaysUntilTheCarIsFarAwayOrAboveIt()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        // Asks for the roadside view afresh and returns to TPS, so that each call makes the camera
        // decide again whether its last place still serves.
        Vector3 Place()
        {
            camera.ChangeCamera(Quorv_Camera.CameraMode.FIXED);
            drive.Stage.RunFrames(1, 0.02f);
            Vector3 place = camera.Transform.Position;
            camera.ChangeCamera(Quorv_Camera.CameraMode.TPS);
            drive.Stage.RunFrames(1, 0.02f);
            return place;
        }
        Vector3 first = Place();
        Assert.InRange(Vector3.Distance(first, drive.Car.Transform.Position), 40, 50);
        Assert.Equal(first, Place());

        Vector3 farAway = new(0, 0.55f, 200);
        // The first place puts the car right on the camera's spot, the second far away from it.
        // Both times a new spot 40 to 50 metres from the car must be found.
        foreach (Vector3 place in (Vector3[])[first, farAway])
        {
            drive.Car.RB.Warp(place, Quaternion.Identity);
            drive.Run(0.1f);
            Assert.InRange(Vector3.Distance(Place(), drive.Car.Transform.Position), 40, 50);
        }
    }

    [Fact]
    public void SeveralThingsFitIntoThePicture()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        SceneObject car = drive.Car.VisibleRoot;
        float size = CarBounds.MaxBoundsExtent(car);
        drive.Run(3);
        Assert.Equal(2.8f * size, camera.TPSDistance, 0.01f);
        Assert.Equal(0.88f * size, camera.TPSHeight, 0.01f);

        // Sizes are added up, and the same car given three times counts three times, which makes
        // the expected distance three times as long.
        camera.AutoFocus(car, car, car);
        drive.Run(3.1f);
        Assert.Equal(2.8f * 3 * size, camera.TPSDistance, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALooseHeadIsTiedToItsCarOrStopsFalling(bool hasCar)
    {
        using TestDrive drive = new();
        SceneObject head = drive.Stage.Scenes.Active.Add("head");
        head.Add<Body>();
        var spring = head.Add<FreeJoint>();
        head.Add(new Quorv_HoodCamera { car = hasCar ? drive.Car : null }).CheckJoint();
        drive.Run(0.02f);
        // With a car the joint is tied to the car's body and the head keeps its own. Without one
        // there is nothing to hold it, so the body has to go, or the head would fall.
        Assert.Equal(hasCar ? drive.Car.RB : null, spring.Other);
        Assert.Equal(hasCar, head.Get<Body>() != null);
    }

    /// <summary>
    /// Negative values of ahead put the wall behind the car. Its centre is level with the car's
    /// origin, so 5 metres rise above it. It is not turned along with the car and stands across the
    /// way only while the car heads along Z.
    /// </summary>
    static SceneObject AddWall(TestDrive drive, float ahead)
    {
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0, 0, ahead));
        wall.Add(new BoxCollider { Size = new Vector3(10, 10, 0.2f) });
        return wall;
    }

    static Transform See(TestDrive drive, out Quorv_Camera camera)
    {
        SceneObject place = drive.Stage.Scenes.Active.Add("place");
        // The parent stays inactive until the child with the lens exists, so that the camera's
        // components do not start without it.
        place.Active = false;
        SceneObject view = drive.Stage.Content.Template("vehicle/camera").Spawn(place);
        Camera lens = view.AddChild("camera").Add<Camera>();
        place.Active = true;
        camera = view.Get<Quorv_Camera>()!;
        // Registering gives the camera its car. The second that follows lets the view settle, so
        // tests start one second into the drive.
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car, isControllable: true, engineState: true);
        drive.Run(1);
        return lens.Transform;
    }
}
