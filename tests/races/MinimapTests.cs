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
            player.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 4);
            rival.Transform.Position = player.Transform.Position + player.Transform.Forward * 100;
            test.Run(1);
            Vector2 away = dot.OnScreen.Center - map.Rect.OnScreen.Center;
            Assert.True(MathF.Abs(away.X) < 1 && away.Y > 30, $"who drives ahead is shown at {away}");
        }
        Assert.Equal(0, Allocated.By(() =>
        {
            for (int i = 0; i < 100; i++)
            {
                player.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * 0.01f);
                test.Run(1);
            }
        }));
    }
}
