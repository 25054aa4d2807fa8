/*
 * Checks what a standing car shows and what it saves on: covered parts are not drawn, headlights
 * glow according to the car's state, and a quiet frame allocates nothing. Whole gives each test a
 * complete car in the Assembling state. After a change the tests run some frames before they look,
 * since drawing and glow follow while frames run.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class CoveredTests
{
    [Fact]
    public void WhatIsBelowAClosedHoodIsDrawnOnlyWhenSomebodyCanSeeIt()
    {
        using CarInPieces car = Whole();
        var hood = (DoorCarPart)car.Part("hood");
        Assert.False(IsDrawn("battery"));
        Assert.True(IsDrawn("radiator"));

        hood.OpenOrClose();
        car.Run(0.1f);
        Assert.True(IsDrawn("battery"));
        hood.OpenOrClose();
        car.Run(0.1f);
        Assert.True(IsDrawn("battery")); // it is still on its way down
        car.Run(1);
        Assert.False(IsDrawn("battery"));

        MainCarPart grille = car.Part("grille");
        // With the grille off there is a gap at the front, so the battery is drawn although the
        // hood is shut.
        Assert.True(car.Rules.TryUninstall(grille));
        car.Run(0.1f);
        Assert.True(IsDrawn("battery"));

        Assert.True(IsDrawn("seat r"));
        // An alpha of 0.98 is dark enough to hide the seat, until an open door gives a view past
        // the panes.
        car.View.Colors.PaintWindows(new Color(0, 0, 0, 0.98f));
        car.Run(0.1f);
        Assert.False(IsDrawn("seat r"));
        car.View.Doors.DriverDoor!.OpenOrClose();
        car.Run(0.1f);
        Assert.True(IsDrawn("seat r"));

        bool IsDrawn(string place) => car.Part(place).Object.Get<MeshView>()!.Enabled;
    }

    // The lid is flat, and its hinge 0.9 m above the ground.
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.5f, 25, 80)]
    public void ATallBoxOfSpeakersKeepsTheTrunkOpen(float higher, float least, float most)
    {
        using CarInPieces car = Whole();
        MainCarPart speakers = car.Part(CarAssembler.PlaceId_MusicMain);
        speakers.SetInstalledState(animate: false);
        // Raising the installed position by 0.5 makes the speakers reach higher without another
        // model, and the lid must then stand open by 25 to 80 degrees instead of lying at 0.
        speakers.heldPart.installedPosition += new Vector3(0, higher, 0);

        car.View.Doors.UpdateTrunkLimitAngle();

        Assert.InRange(car.View.Doors.TrunkDoor!.Transform.LocalAngles.X, least, most);
    }

    [Fact]
    public void HeadlightsShineInTheColorOfThePlayerWhileTheCarStands()
    {
        using CarInPieces car = Whole();
        car.View.Colors.PaintLightsColor(new Color(0, 0, 1));
        // Fetched once and read again after each change, so this must remain the same object that
        // the car's lights write to.
        MaterialChange reflector = car.Part("light fl").Object.Get<MeshView>()!.Change("reflector");
        Assert.Null(reflector.Glow);

        car.View.EnterState(ECarViewState.Menu);
        car.Run(0.1f);
        Assert.Equal(new Color(0, 0, 1), reflector.Glow);

        car.View.EnterState(ECarViewState.Assembling);
        car.Run(0.1f);
        Assert.Null(reflector.Glow);

        // Left on, they shine on until the battery is empty.
        car.View.Lights.SwitchLights(true);
        car.Run(0.1f);
        Assert.NotNull(reflector.Glow);
        car.View.carData!.batteryCharge = 0;
        car.Run(0.1f);
        // An empty battery has to clear lightsOn as well, and not just darken the lamp.
        Assert.Equal((null, false), (reflector.Glow, car.View.State.lightsOn));
    }

    [Fact]
    public void AStandingCarCostsNextToNothing()
    {
        using CarInPieces car = Whole();
        // Each of these frames is one in which it looks at everything.
        while (car.Stage.Clock.Frame % 4 != 0) car.Run(1 / 60f);
        // Frame calls the view directly and does not move the clock on, so the eight measured
        // calls share the frame number that the loop above has waited for.
        long bytes = Allocated.By(() => { for (int i = 0; i < 8; i++) Frame(); });

        Assert.Equal(0, bytes);
        Assert.InRange(Cost.Of(Frame, limit: 0.2), 0, 0.2);

        void Frame()
        {
            car.View.EveryFrame(1 / 60f);
            car.View.springs.LateFrame(1 / 60f);
            car.View.LateFrame(1 / 60f);
        }
    }

    static CarInPieces Whole()
    {
        var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.EnterState(ECarViewState.Assembling);
        car.Run(0.5f);
        return car;
    }
}
