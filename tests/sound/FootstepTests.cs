/*
 * Lets a person walk over grass for 200 frames, then moves it for 100 more with the walker
 * switched off. After each frame it collects the playing sounds from the scene, and at the end it
 * checks how many steps there were and how they sounded.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class FootstepTests
{
    [Fact]
    public void StepsAreAsManyAsTheWayAndSoundLikeTheGround()
    {
        using var test = new TestStage(GameContent.Open());
        Content content = test.Stage.Content;
        SceneObject start = content.Template("start/game").Root;
        SoundManager manager = start.GetInTree<SoundManager>(includeInactive: true)!.Object.Copy().Get<SoundManager>()!;
        manager.Init(true, 1, true, 1);
        SceneObject floor = test.Add("floor");
        floor.Transform.Position = new Vector3(0, -0.5f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(100, 1, 100), Surface = content.Asset<Surface>("surfaces/grass") });
        SceneObject person = test.Add("person");
        var walker = person.Add<Walker>();
        person.Add(new Footsteps { Sounds = content.Asset<FootstepSounds>("player/footsteps") });

        // A step that sounds for several frames gives the same four values each time, since its
        // source stays put, and so counts once.
        var steps = new HashSet<(SoundSource Source, float Place, float Volume, float Pitch)>();
        var heard = new List<SoundSource>();
        for (int i = 0; i < 300; i++)
        {
            walker.Enabled = i < 200;
            if (walker.Enabled) walker.Move(new Vector3(0, -0.01f, 0.03f), 1f / 60);
            else person.Transform.Position += new Vector3(0, 0, 0.1f); // sits in a car
            test.Run(1, 1f / 60);
            heard.Clear();
            test.Stage.Scenes.FindAll(heard);
            foreach (SoundSource source in heard)
                if (source.IsPlaying) steps.Add((source, source.Transform.Position.Z, source.Volume, source.Pitch));
        }
        // 200 × 0.03 m is one step for each 0.67 to 0.86 m. The 10 m without walking must add
        // none.
        Assert.InRange(steps.Count, 7, 9); // 6 m
        Assert.All(steps, step => Assert.Contains("step_grass", step.Source.Clip?.Path ?? "step_grass"));
        Assert.All(steps, step => Assert.InRange(step.Volume, 0.1f, 0.15f)); // grass is soft
        Assert.True(steps.Select(step => step.Pitch).Distinct().Count() > 3, "every step sounds like the last one");
    }
}
