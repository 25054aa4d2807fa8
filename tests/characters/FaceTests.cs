/*
 * Checks how a face moves and sounds: Lips alone, advanced by hand, then Face on a spawned person
 * whose joints and sound source are read while the stage runs. Time passes in frames of a sixtieth
 * of a second, so the number of frames before a check decides how much has been said by then.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class FaceTests
{
    const float Frame = 1f / 60;

    [Theory]
    [InlineData("a", 0.8f, 0, 0)] // open
    [InlineData("e", 0.3f, 0.8f, 0)] // wide
    [InlineData("o", 0.4f, 0, 0.8f)] // round
    [InlineData("m", 0, 0, 0)]
    public void LipsTakeTheShapeOfALetter(string letter, float open, float wide, float pout)
    {
        var lips = new Lips();
        // Nine letters keep the mouth in this shape for the 30 frames before the check; 60 more
        // must be enough to finish.
        lips.Say(new string(letter[0], 9));
        for (int i = 0; i < 30; i++) lips.Advance(Frame);

        Assert.True(lips.Shape.Open >= open && lips.Shape.Wide >= wide && lips.Shape.Pout >= pout, $"{lips.Shape}");
        // With limits of 0 the check above says little, so the m must give exactly the closed
        // mouth.
        if (open == 0) Assert.Equal(MouthShape.Closed, lips.Shape);
        for (int i = 0; i < 60; i++) lips.Advance(Frame);
        Assert.False(lips.IsSpeaking);
        Assert.InRange(lips.Shape.Open, 0, 0.01f);
    }

    [Fact]
    public void AFaceBlinksFollowsWhatItLooksAtAndSpeaks()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject person = test.Stage.Content.Template("models/person_benno").Spawn();
        person.Add(new Animator { Motions = test.Stage.Content.Asset<Motions>("figures/person") });
        Face face = person.Add(new Face());
        Transform lids = Joint("lids"), head = Joint("head"), jaw = Joint("jaw");

        float mostShut = 0, mostOpen = 1;
        for (int i = 0; i < 600; i++)
        {
            test.Run(1, Frame);
            mostShut = MathF.Max(mostShut, lids.LocalRotation.X);
            mostOpen = MathF.Min(mostOpen, lids.LocalRotation.X);
        }
        Assert.True(mostShut > 0.3f && mostOpen < 0.15f, $"the lids went from {mostOpen} to {mostShut}");

        // The point lies as far aside as ahead. A head turned fully to it would give about 0.71
        // below; 0.4 asks for some 24 degrees.
        face.LookAt = person.Transform.PointToWorld(new Vector3(2, 1.6f, 2));
        test.Run(120, Frame);
        Assert.True(Vector3.Dot(head.Forward, person.Transform.Right) > 0.4f);

        face.Say("aaaaaaaaaaaa");
        test.Run(20, Frame);
        Assert.True(jaw.LocalRotation.X > 0.06f);
        Assert.Equal(0, Allocated.By(() => test.Run(30, Frame)));

        Transform Joint(string name) => person.FindBelow(name)!.Transform;
    }

    [Fact]
    public void AVoiceFollowsTheLipsAndFallsSilentWithThem()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject person = test.Stage.Content.Template("people/ilka").Spawn();
        Face face = person.Get<Face>()!;
        SoundSource mouth = person.Get<SoundSource>()!;

        face.Say("Is it late?");
        var pitches = new List<float>();
        for (int i = 0; i < 120; i++)
        {
            test.Run(1, Frame);
            // Notes a pitch when the sound starts and then only when it changes, so one held over
            // many frames counts once.
            if (pitches.Count == 0 ? mouth.IsPlaying : mouth.Pitch != pitches[^1]) pitches.Add(mouth.Pitch);
        }
        Assert.Equal(4, pitches.Count);
        Assert.True(pitches[^1] > pitches[1], "a question must rise");

        face.Say("Bananas, all of them");
        test.Run(20, Frame);
        Assert.True(mouth.IsPlaying);
        face.FallSilent();
        test.Run(20, Frame);
        Assert.False(mouth.IsPlaying);
    }
}
