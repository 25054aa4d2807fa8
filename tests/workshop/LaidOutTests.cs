/*
 * Plays scripted games in the workshop, then measures where loose car parts and a canister have
 * come to lie. A test drives the game with PlayedGame.Do and reads the running world through
 * GameWorld.Self. For laid-out parts AssertTidy takes a box from BoxOf for each, compares the
 * boxes in pairs and then asks the physics what else is there. Games within one test share a save
 * folder, so a later one goes on from an earlier one.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Plays in the real workshop without a window.</summary>
[Collection(TheWorld.Name)]
public sealed class LaidOutTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void EveryLoosePartOfEveryCarLiesByItselfAndStillDoesTheNextDay()
    {
        ECarID last = ECarID.None;
        using (var game = new PlayedGame(folder))
        {
            game.Do("wait 0.1");
            foreach (ECarID car in GameWorld.Self.carsDb.meta.Where(static car => car.Value is { visibleInShop: true, selectableInShop: true }).Select(static car => car.Key))
            {
                // The assignment inside the string both writes the car into the cheat and
                // remembers it, so after the loop last is the car whose parts the next day must
                // show.
                game.Do($"""
                    cheat "car in pieces {last = car}"
                    expect arrived
                    wait 2
                    """);
                AssertTidy(car);
            }
        }
        // The first game is disposed of by now, so this one has only the save folder to go by.
        using var nextDay = new PlayedGame(folder);
        nextDay.Do("wait 2");
        AssertTidy(last);
    }

    [Fact]
    public void BennoStepsOverThePartsAndPushesNoneIntoAnother()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 2");
        var lay = GameWorld.Self.mainCarView!.carParts.Where(static part => part is { Flags.IsInstalled: false, Object.ActiveInTree: true }).ToDictionary(static part => part, static part => part.Transform.Position);
        GameWorld.Self.assistantAI!.StartWorking(4);
        game.Do("wait 30");
        int left = 0;
        foreach ((MainCarPart part, Vector3 place) in lay)
        {
            if (part.Flags.IsInstalled || part.Flags.IsHeld) continue;
            left++;
            Assert.True(Vector3.Distance(part.Transform.Position, place) < 0.02f, $"{part.PlaceID} lay at {place}, now at {part.Transform.Position}");
        }
        // At least one noted part must still lie there, or nothing was measured, and at least one
        // must be gone, or Benno did no work: of 40 parts, 0 and 40 left both fail.
        Assert.InRange(left, 1, lay.Count - 1);
    }

    [Fact]
    public void ACanisterIsPutDownUprightAndIntoNothing()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 1\ncheat \"finish car\"\nwait 1");
        (PlayerController player, Transform home) = (GameWorld.Self.player!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        LiquidCanister canister = GameWorld.Self.canisters.First(static one => one.liquidType == ECarLiquidType.WashingFluid);
        var found = new Collider[1];
        // At the bucket, between a wheel and an arm of the lift, and where nothing is.
        foreach ((Vector3 stands, Vector3 sees) in new[] { (new Vector3(-3.9f, 0, 1.05f), new Vector3(-4.75f, 0, 1.05f)), (new(1.6f, 0, 0.7f), new(0, 0.5f, 0.7f)), (new(-1.6f, 0, -0.6f), new(0, 0.5f, -0.6f)), (new(0, 0, 4), new(0, 1.6f, 9)) })
        {
            player.SetPoint(home.PointToWorld(stands), Angles.LookAlong(Vector3.Transform(sees - stands, home.Rotation).XZPlane()));
            player.Head.TurnTo(home.PointToWorld(sees));
            player.Hands.PutIntoHand(canister);
            game.Do("wait 0.5");
            player.Hands.CommandDrop();
            game.Do("wait 1.5");
            Vector3 middle = canister.Transform.PointToWorld(new Vector3(0, 0.15f, 0));
            Assert.True(canister.Transform.Up.Y > 0.9f, $"from {stands} it has fallen over");
            // The box is 0.24 high about a middle 0.15 up the canister, so it spans 0.03 to 0.27
            // and spares the ground beneath. The canister is excepted, or it would find itself.
            Assert.Equal(0, Stage.Current.Physics.OverlapBox(middle, new Vector3(0.16f, 0.24f, 0.08f), canister.Transform.Rotation, new HitFilter(LayerMask.All, WithTriggers: true, Except: canister.Object), found));
        }
    }

    static void AssertTidy(ECarID car)
    {
        const float Scraped = 0.02f, Sunk = 0.07f;
        Assert.Equal(car, GameWorld.Self.mainCarView!.carId);
        Transform home = GameWorld.Self.assemblingScene!.carSpawnPoint;
        List<(string Name, Bounds Box)> loose = [.. GameWorld.Self.mainCarView.carParts
            .Where(static part => part is { Flags.IsInstalled: false, Object.ActiveInTree: true }).Select(part => (part.PlaceID, BoxOf(part, home)))];
        Assert.True(loose.Count > 30);
        var found = new Collider[1];
        foreach ((string name, Bounds box) in loose)
        {
            foreach ((string other, Bounds otherBox) in loose)
            {
                // The lowest top less the highest bottom is the overlap on each axis: 0 to 1
                // against 0.8 to 2 gives 0.2. Boxes meet only if all three are above zero, so
                // touching is allowed.
                Vector3 both = Vector3.Min(box.Max, otherBox.Max) - Vector3.Max(box.Min, otherBox.Min);
                Assert.False(other != name && both is { X: > 0, Y: > 0, Z: > 0 }, $"{car}: {name} lies in {other}");
            }
            // The sides give way by 0.01 each and the bottom by 0.07, while the top stays, as the
            // centre rises by half of Sunk: 0 to 0.30 becomes 0.07 to 0.30. The lower bound keeps
            // flat parts from getting a negative size.
            Vector3 size = Vector3.Max(box.Size - new Vector3(Scraped, Sunk, Scraped), new Vector3(0.01f));
            bool isFree = Stage.Current.Physics.OverlapBox(home.PointToWorld(box.Center + Sunk / 2 * Vector3.UnitY), size, home.Rotation, new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody), WithTriggers: false), found) == 0;
            Assert.True(isFree, $"{car}: {name} lies in {found[0]?.Object.Name}");
        }
    }

    /// <summary>Of all that one sees of it.</summary>
    static Bounds BoxOf(MainCarPart part, Transform home)
    {
        var views = new List<MeshView>();
        part.Object.GetInTree(views);
        (Vector3 least, Vector3 most) = (new(float.MaxValue), new(float.MinValue));
        foreach (MeshView view in views.Where(static view => view.Mesh != null && !view.Object.Name.Contains(ScrewView.Mark)))
            foreach (MeshVertex corner in view.Mesh!.Vertices)
            {
                // Corners go through the world into the axes of the spawn point, so the boxes stay
                // aligned with the car's place however that is turned.
                Vector3 at = home.PointToLocal(view.Transform.PointToWorld(corner.Position));
                (least, most) = (Vector3.Min(least, at), Vector3.Max(most, at));
            }
        return new Bounds(least, most);
    }
}
