/*
 * Checks the minimap on a test stage, by the places its signs take on the screen after a step.
 * Players, rivals and goals are bare objects that the tests turn and move themselves, so each
 * expected direction is known.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class MinimapTests
{
    [Fact]
    public void AheadIsAlwaysUpAndNobodyPaysForIt()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject screen = test.Add("screen"), player = test.Add("player"), rival = test.Add("rival");
        screen.Add(new Canvas());
        MinimapUI map = test.Stage.Content.Template("ui/minimap").Spawn<MinimapUI>(screen)!;
        map.Rect.Size = new Vector2(300);
        player.Transform.Position = new Vector3(450, 0, 380);
        test.Run(1);
        map.SetDataForScene(ERaceSceneType.City);
        map.AddEnemy(rival.Transform);
        map.SetPlayer(player.Transform, test.Stage.Content.Asset<RaceSplineData>("races/path_long"));
        Rect dot = map.Object.FindBelow("minimap_mark")!.Get<Rect>()!;

        for (int turn = 0; turn < 8; turn++)
        {
            // Eight turns of 45 degrees make a full circle. The rival is put 100 m ahead anew each
            // time, so his mark has to stay above the centre whichever way the player looks.
            player.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 4);
            rival.Transform.Position = player.Transform.Position + player.Transform.Forward * 100;
            test.Run(1);
            Vector2 away = dot.OnScreen.Center - map.Rect.OnScreen.Center;
            Assert.True(MathF.Abs(away.X) < 1 && away.Y > 30, $"who drives ahead is shown at {away}");
        }
        // Measured after the turns above, so that what the map sets up on first use does not
        // count.
        Assert.Equal(0, Allocated.By(() =>
        {
            for (int i = 0; i < 100; i++)
            {
                player.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.01f);
                test.Run(1);
            }
        }));
    }

    [Fact]
    public void TheGoalNeverLiesOverTheKeyOfTheMap()
    {
        using var test = new TestStage(GameContent.Open());
        SceneObject player = test.Add("player"), goal = test.Add("goal");
        MinimapUI map = test.Stage.Content.Template("ui/yard_map").Spawn(test.Add("screen")).FindBelow("corner")!.Get<MinimapUI>()!;
        map.Object.Active = true;
        map.SetDataForScene(ERaceSceneType.Desert);
        map.SetPlayer(player.Transform);
        map.Objective = goal.Transform;
        // 72 steps of 5 degrees lead the goal once round the player, 500 m away.
        for (int turn = 0; turn < 72; turn++)
        {
            (float east, float north) = MathF.SinCos(turn * MathF.PI / 36);
            goal.Transform.Position = new Vector3(east, 0, north) * 500;
            test.Run(1);
            Area sign = map.Object.FindBelow("goal")!.Get<Rect>()!.OnScreen, key = map.Object.FindBelow("hint")!.Get<Rect>()!.OnScreen;
            // The two are apart if the sign ends before the key begins on either axis; one unit of
            // overlap is let through for rounding.
            Assert.True(sign.Max.X <= key.Min.X + 1 || sign.Max.Y <= key.Min.Y + 1, $"at {turn * 5} degrees the goal {sign} covers the key {key}");
        }
    }
}
