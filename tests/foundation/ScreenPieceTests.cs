/*
 * Builds small screens from JSON text, adds buttons, piles, a wheel or a stick to the named
 * objects, and checks what a pointer or passing frames make of them. A TestScreen belongs to one
 * test and is disposed with it. The pointer is given in screen coordinates whose Y grows upwards,
 * so tests that press by position first take the middle of a Rect from OnScreen. Run lets frames
 * pass in which the components can answer.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The pieces of screens at work, pressed and watched like by a player.</summary>
public class ScreenPieceTests
{
    [Fact]
    public void WhatWasAddedLastRunsFirstAndOnlyOnce()
    {
        using var screen = new TestScreen(""" "+button": { "Rect": { "size": [100, 50] }, "Image": {}, "Button": {} } """);
        MyButton button = screen["button"].Add(new MyButton());
        var ran = new List<string>();
        Action first = () => ran.Add("first");
        button.AddMainCallback(first);
        button.AddMainCallback(() => ran.Add("second"));
        // Adding the same delegate again changes nothing: it neither runs twice nor takes a later
        // place, or the list would read first, second.
        button.AddMainCallback(first);

        screen.Click("button");
        button.SetInteractable(false, visually: false);
        screen.Click("button");

        Assert.Equal(["second", "first"], ran);
        Assert.True(button.IsInteractable()); // it only does nothing
    }

    [Theory]
    [InlineData(20, false)]
    [InlineData(60, true)]
    public void WhatIsLostForGoodMustBeHeld(int frames, bool expected)
    {
        using var screen = new TestScreen(""" "+scrap": { "Rect": { "size": [100, 50] }, "Image": {} } """);
        SceneObject scrap = screen["scrap"];
        scrap.Active = false;
        HoldButton button = scrap.Add(new HoldButton { bar = scrap.Get<Image>()! });
        scrap.Active = true;
        bool isGone = false;
        button.Clicked.Add(() => isGone = true);
        screen.Run();
        Vector2 middle = screen.Get<Rect>("scrap").OnScreen.Center;

        screen.Press(middle.X, middle.Y);
        // The press lasts 20 or 60 frames before the release. A button that answered to the
        // release alone would also fire in the short case.
        screen.Run(frames);
        screen.Release(middle.X, middle.Y);
        screen.Run();

        Assert.Equal(expected, isGone);
    }

    [Theory]
    [InlineData("offer", 102, 154)]   // over the button, which stays, and each over the one before
    [InlineData("", 60, 112)]         // nobody makes room for what is not there
    public void WhatIsSaidAtABorderNeverLiesOverAnythingElseThere(string offered, float firstAt, float secondAt)
    {
        using var screen = new TestScreen("""
            "+second": { "Rect": { "anchor": "bottom", "position": [0, 80], "size": [600, 90] } },
            "+first": { "Rect": { "anchor": "bottom", "position": [0, 60], "size": [900, 40] } },
            "+offer": { "active": false, "Rect": { "anchor": "bottom", "position": [0, 70], "size": [200, 20] } },
            "+aside": { "Rect": { "anchor": "bottomLeft", "position": [0, 60], "size": [300, 300] } }
            """);
        // Pieces marked stays keep their place and the others give way. The offer, when shown,
        // reaches from 70 to 90, so first goes to 90 + 12 = 102 and, being 40 high, sends second
        // to 142 + 12 = 154. Without it first keeps 60 and second lands at 100 + 12 = 112. The
        // aside ends left of the centred pieces and moves nobody.
        foreach (string name in (string[])["second", "first", "offer", "aside"]) screen[name].Add(new Piled { stays = name is "offer" or "aside" });
        if (offered != "") screen[offered].Active = true;
        screen.Root.Add(new Piles());
        screen.Run(3);

        Assert.Equal((firstAt, secondAt), (screen.Get<Rect>("first").OnScreen.Min.Y, screen.Get<Rect>("second").OnScreen.Min.Y));
    }

    [Fact]
    public void WhatMeetsSomethingOnlyWithItsEndStepsAside()
    {
        using var screen = new TestScreen("""
            "+note": { "Rect": { "anchor": "bottom", "position": [0, 40], "size": [700, 60] } },
            "+dials": { "Rect": { "anchor": "bottomRight", "size": [640, 300] } }
            """);
        foreach (string name in (string[])["note", "dials"]) screen[name].Add(new Piled { stays = name == "dials" });
        screen.Root.Add(new Piles());
        screen.Run(3);

        // The numbers fit a screen 1920 wide: the centred note would end at 1310, but the dials
        // begin at 1280. Its end moves to 1280 - 12 = 1268, hence 568, and its height stays 40.
        Assert.Equal(new Vector2(568, 40), screen.Get<Rect>("note").OnScreen.Min);
    }

    [Fact]
    public void AFingerSteersWithAWheelOrAStick()
    {
        using var screen = new TestScreen("""
            "+wheel": { "Rect": { "size": [200, 200] }, "Image": {} },
            "+stick": { "Rect": { "anchor": "bottomLeft", "size": [100, 100] }, "Image": {}, "+knob": { "Rect": { "anchor": "center", "size": [20, 20] } } }
            """);
        Quorv_UI_SteeringWheelController wheel = screen["wheel"].Add(new Quorv_UI_SteeringWheelController());
        screen.Run();
        Vector2 middle = screen.Get<Rect>("wheel").OnScreen.Center;
        screen.Press(middle.X, middle.Y + 80); // half a turn to the right
        // Steps of about 45 degrees leave no doubt which way round the finger goes; one jump from
        // top to bottom would be half a turn either way. The sum of 180 is measured against 270.
        foreach (Vector2 at in (Vector2[])[new(57, 57), new(80, 0), new(57, -57), new(0, -80)]) screen.Move(middle.X + at.X, middle.Y + at.Y);
        screen.Run();
        Assert.Equal(180 / 270f, wheel.input, 0.01f);
        screen.Release(middle.X, middle.Y - 80);
        screen.Run(30);
        Assert.Equal(0, wheel.input);

        SceneObject ground = screen["stick"];
        ground.Active = false;
        Quorv_UI_Joystick stick = ground.Add(new Quorv_UI_Joystick { handleSprite = screen.Get<Rect>("knob") });
        ground.Active = true;
        screen.Run();
        middle = ground.Get<Rect>()!.OnScreen.Center;
        screen.Press(middle.X, middle.Y);
        // The ground is 100 wide, so 25 from its middle is half the way to its edge. The later
        // move by 200 goes beyond the edge and is held at 1.
        screen.Move(middle.X + 25, middle.Y);
        screen.Run();
        Assert.Equal(0.5f, stick.inputVector.X, 0.02f);
        screen.Move(middle.X, middle.Y + 200);
        screen.Run();
        Assert.Equal(1, stick.inputVector.Y, 0.001f);
        screen.Release(middle.X, middle.Y);
        screen.Run();
        Assert.Equal(Vector2.Zero, stick.inputVector);
    }

    [Fact]
    public void APanelSwingsBeyondItsPlaceAndBack()
    {
        using var screen = new TestScreen(""" "+panel": { "Rect": { "size": [100, 50] } } """);
        Rect rect = screen.Get<Rect>("panel");
        bool hasArrived = false;
        rect.StartRoutine(AnimationCoroutines.SlidingRectWithOvershoot(rect, Vector2.Zero, new Vector2(100, 0), 1, () => hasArrived = true, overShoot: 12));

        float farthest = 0;
        for (int i = 0; i < 63; i++)
        {
            screen.Run();
            farthest = Math.Max(farthest, rect.Position.X);
        }

        // The peak is 100 + 12, with a tolerance of 1 because frames sample the movement and may
        // step over its highest point. The end must be exactly 100.
        Assert.Equal(112, farthest, 1f);
        Assert.Equal((100, true), (rect.Position.X, hasArrived));
    }
}
