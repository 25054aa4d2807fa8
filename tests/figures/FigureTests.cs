/*
 * Checks animated figures by running a stage in small steps and reading states, joints and moments
 * after them. Person supplies most tests with a body that has an Animator; they set flags or play
 * a state, run some frames and compare. The others spawn a seated driver or a pair of arms, or
 * build a bare arm from empty objects, to test how hands reach their targets.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class FigureTests
{
    const float Frame = 1f / 60;

    [Fact]
    public void TheStatesFollowWhatTheGameTellsThem()
    {
        using var test = new TestStage(GameContent.Open());
        Animator animator = Person(test);
        List<string> states = [];
        // Records only the state that holds after the frames have run, half a second by default,
        // so passing states in between go unseen.
        void Note(int frames = 30)
        {
            test.Run(frames, Frame);
            states.Add(animator.StateOf());
        }

        Note();
        animator.Set("Running", true);
        Note();
        animator.Set("Dance 1", true); // walking goes first
        Note();
        animator.Set("Running", false);
        Note();
        // The dance must end in the same step in which the wave is triggered, so that he goes from
        // "Wave" back to "Idle" and not to dancing.
        animator.Set("Dance 1", false);
        animator.Trigger("wave");
        Note();
        Note(150); // waved once
        animator.Play("Fall Front");
        Note(300); // nobody has helped him up
        Assert.Equal(["Idle", "Move", "Move", "Dance 1", "Wave", "Idle", "Fall Front"], states);
    }

    [Fact]
    public void AMovementTellsItsMomentsOnceEachTime()
    {
        using var test = new TestStage(GameContent.Open());
        Animator animator = Person(test);
        List<string> heard = [];
        animator.Happened += heard.Add;

        // He starts a little way into the fall and then lies for the rest of the 200 frames. A
        // moment told again while he lies there would add a second "hit".
        animator.Play("Fall Back", from: 0.1f);
        test.Run(200, Frame);
        animator.CrossFade("Stand Up Back", 0.1f);
        test.Run(200, Frame);

        Assert.Equal(["hit", "stood"], heard);
    }

    [Fact]
    public void WhoeverIsSeatedSomewhereIsNeverSeenStandingThere()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject? head = null;
        // The driver is spawned during the late part of the first frame, and only once because of
        // ??=. Whatever poses him must still do so before that frame ends.
        test.Add("late").Add(new Late(() => head ??= test.Stage.Content.Template("vehicle/drivers/clerk").Spawn().FindBelow("head")!));

        List<float> heights = [];
        for (int i = 0; i < 30; i++)
        {
            test.Run(1, Frame);
            heights.Add(head!.Transform.Position.Y);
        }
        // All heights are compared with the last, settled one; a first frame in standing pose
        // would put the head too high.
        Assert.All(heights, height => Assert.Equal(heights[^1], height, 0.05f));
    }

    [Theory]
    [InlineData(0.7f)]
    [InlineData(1.25f)]
    [InlineData(2.2f)]
    [InlineData(3.2f)]
    public void FeetOnTheGroundDoNotSlide(float metresPerSecond)
    {
        using var test = new TestStage(GameContent.Open());
        Animator animator = Person(test);
        SceneObject[] feet = [animator.Object.FindBelow("toes l")!, animator.Object.FindBelow("toes r")!];
        animator.Set("Running", true);
        // A second and a half lets the change from standing to walking fade out before anything is
        // measured.
        Walk(90);

        float slid = 0;
        for (int i = 0; i < 120; i++)
        {
            // The lower foot counts as the one on the ground and is chosen anew each frame, as the
            // feet take turns.
            SceneObject standing = feet.MinBy(foot => foot.Transform.Position.Y)!;
            float before = standing.Transform.Position.Z;
            Walk(1);
            slid += MathF.Abs(standing.Transform.Position.Z - before);
        }
        // The slide is taken as a share of the way walked: 120 frames at 1.25 m/s are 2.5 m, so up
        // to 0.875 m of it may be sliding.
        Assert.InRange(slid / (120 * Frame * metresPerSecond), 0, 0.35f);

        void Walk(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                // The body is pushed by the test and not by the animation, which has to fit its
                // steps to the speed it sees.
                animator.Transform.Position += animator.Transform.Forward * (metresPerSecond * Frame);
                test.Run(1, Frame);
            }
        }
    }

    [Fact]
    public void TheDriversHandsStayOnTheWheelWhileItTurns()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject arms = test.Stage.Content.Template("figures/arms").Spawn(), wheel = test.Add("wheel");
        SceneObject marker = arms.FindBelow("wheel")!;
        wheel.Transform.SetPose(marker.Transform.Position, marker.Transform.Rotation);
        // The targets are spawned below the wheel, so turning the wheel carries them along and the
        // hands have to follow.
        SteeringWheelHandsTarget places = test.Stage.Content.Template("figures/steering_hands").Spawn<SteeringWheelHandsTarget>(wheel)!;

        arms.Get<PlayerAnimator>()!.SetSteeringWheelTargets(places);
        test.Run(60);
        foreach (float turn in (float[])[0, 20, -25])
        {
            // Each turn is counted from the marker and not from the last one, so the step from 20
            // to -25 is a jump of 45 degrees that the hands must make in one frame.
            wheel.Transform.Rotation = marker.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180);
            test.Run(1);
            Transform hand = arms.FindBelow("hand l")!.Transform;
            Assert.InRange(Vector3.Distance(hand.Position, places.leftTarget.Position), 0, 0.002f);
            // A quaternion and its negative are the same rotation, hence the absolute value. 0.999
            // allows about 5 degrees.
            Assert.InRange(MathF.Abs(Quaternion.Dot(hand.Rotation, places.leftTarget.Rotation)), 0.999f, 1.001f);
        }
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(1)] // he leans to what is out of reach
    public void AnArmStaysAsLongAsItIsWhileTheGameRests(float away)
    {
        using var test = new TestStage();
        SceneObject body = test.Add("body"), upperArm = body.AddChild("upper arm"), forearm = upperArm.AddChild("forearm"), hand = forearm.AddChild("hand");
        body.Transform.LocalRotation = new Quaternion(0, 0.6f, 0, 0.8001f); // as exact as turns become that are made of many
        (forearm.Transform.LocalPosition, hand.Transform.LocalPosition) = (new Vector3(0.3f, 0, 0), new Vector3(0.25f, 0, 0));
        SceneObject target = test.Add("target");
        target.Transform.Position = new Vector3(away, 0.2f, 0.2f);
        // The arm is 0.55 m long. With away at 0.2 the target is about 0.35 m off, with 1 about
        // 1.04 m, so there the hand arrives only because the shoulder comes along.
        hand.Add(new Reach { Target = target.Transform, BringsShoulder = true });

        // Small errors need many frames to show: the body's rotation is too long by 0.00008, and a
        // stretch of that size in each of 5000 frames would make the arm about half as long again.
        test.Run(5000);

        Assert.Equal(0.3f, Vector3.Distance(upperArm.Transform.Position, forearm.Transform.Position), 0.001f);
        Assert.Equal(0.25f, Vector3.Distance(forearm.Transform.Position, hand.Transform.Position), 0.001f);
        Assert.Equal(0, Vector3.Distance(target.Transform.Position, hand.Transform.Position), 0.001f);
    }

    [Theory]
    [InlineData("head")]
    [InlineData("upper arm l")]
    public void WhoeverMovesLikeAllOthersKeepsHisOwnBuild(string joint)
    {
        using var test = new TestStage(GameContent.Open());
        Transform own = Person(test).Object.FindBelow(joint)!.Transform;
        // Taken before the first frame, while the joint still stands where the model put it. The
        // motions are shared by all bodies and must not bring their own bone lengths.
        Vector3 built = own.LocalPosition;

        test.Run(10, Frame);

        Assert.Equal(0, Vector3.Distance(built, own.LocalPosition), 0.0005f);
    }

    [Fact]
    public void PeopleCostNoMemoryWhileTheyMove()
    {
        using var test = new TestStage(GameContent.Open());
        Animator animator = Person(test);
        animator.Set("Running", true);
        // A first second is run unmeasured, so that what is allocated once at the start doesn't
        // count.
        test.Run(60, Frame);
        Assert.Equal(0, Allocated.By(() => test.Run(60, Frame)));
    }

    /// <summary>
    /// Runs the given action in each late frame, which lets a test act at that point of the frame.
    /// </summary>
    sealed class Late(Action what) : Component, ILateFrame
    {
        public void LateFrame(float seconds) => what();
    }

    static Animator Person(TestStage test)
    {
        SceneObject person = test.Stage.Content.Template("models/person_brack").Spawn();
        return person.Add(new Animator { Motions = test.Stage.Content.Asset<Motions>("figures/person") });
    }
}
