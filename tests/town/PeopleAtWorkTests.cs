/*
 * Starts the game from its start template, with a temporary save folder, and steps it at 60 frames
 * a second to see how people behave. Open returns once nothing is loading any more, after which
 * the tests take the assistant, the player and the car from GameWorld.Self and run frames
 * themselves. Most of it concerns the assistant, who fits parts without standing in the car,
 * pushing the player or leaving his room. The talk tests judge the picture through FaultOf, which
 * names the first thing wrong with it. Two tests measure time instead, one of them on a bare stage
 * without the game.
 */
using System.Numerics;
using Kestrum.Platform;
using Xunit.Abstractions;

namespace Kestrum.Tests;

/// <summary>In the real workshop, without a window.</summary>
[Collection(TheWorld.Name)]
public sealed class PeopleAtWorkTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no case reads what another has saved.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        // Directory.Delete throws when the folder is missing, as it is when a test has saved
        // nothing.
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void BennoFitsFivePartsAndThenHasHisTea()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarAssemblingContainer car = GameWorld.Self.mainCarView!.Assembler!.Container;
        // The car may have parts on it already, so the result is compared with this count and not
        // with 5 alone.
        int before = car.installedCount;
        benno.StartWorking(5);
        for (int second = 0; second < 150 && benno.IsWorking; second++)
        {
            test.Run(60, 1f / 60);
            // In the car's own space the forbidden box, 1.4 wide and 3.6 long, turns with the car.
            // He is looked at once a second, after 60 frames.
            Vector3 place = GameWorld.Self.mainCarView.Transform.PointToLocal(benno.Transform.Position);
            Assert.False(MathF.Abs(place.X) < 0.7f && MathF.Abs(place.Z) < 1.8f, $"he stands in the car, at {place}");
        }
        // Twenty seconds more show both that he does not go on to a sixth part and that he ends at
        // his tea.
        test.Run(60 * 20, 1f / 60);
        Assert.Equal(before + 5, car.installedCount);
        Assert.Equal("Drink Tea", benno.Object.Get<Animator>()!.StateOf());
    }

    [Fact]
    public void BennoOffersTheTwinAndFitsItOnlyWhenHeIsTold()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        MainCarPart lamp = car.GetCurrentPart("lights back r")!;
        lamp.PickedUp();
        Assert.True(car.TryInstallHeldPart(lamp));
        // The first lamp has to be fitted and bolted before its twin is offered.
        car.Bolts.Finish(lamp);
        test.Run(60 * 20, 1f / 60);
        // An offer alone sets nobody to work, even after twenty seconds.
        Assert.False(benno.IsWorking);
        Assert.Equal("twin_tail_light", benno.Twins!.Offered);

        benno.Twins.Accept();
        // Accept moves the name from Offered to AtWorkOn at once, with no frame run in between.
        Assert.Equal(("twin_tail_light", null), (benno.Twins.AtWorkOn, benno.Twins.Offered));
        for (int second = 0; second < 60 && !car.IsFullInstalledPlaceID("lights back l"); second++)
        {
            test.Run(60, 1f / 60);
            // While he is busy with this place the sequence must not send the player there too. It
            // is asked after the second in which the lamp is fitted as well.
            Assert.NotEqual("lights back l", car.Sequence.FindNextPartInSequenceToAssemble()!.PlaceID);
        }
        Assert.True(car.IsFullInstalledPlaceID("lights back l"));
        // He is free again only some frames after the part is in, hence one more second.
        test.Run(60, 1f / 60);
        Assert.True(benno.MayBeCalled);
    }

    [Fact]
    public void BennoWaitsWithHisPartUntilThePlayerLooksUpFromThatPlace()
    {
        using TestStage test = Open();
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        MainCarPart lamp = car.GetCurrentPart("lights back l")!;
        SceneObject eyes = test.Add("eyes of somebody bent over it");
        // A camera one unit above the lamp's place plays the player who bends over it.
        eyes.Transform.Position = lamp.heldPart.GetWorldInstalledPosition() + Vector3.UnitY;
        eyes.Add(new VirtualCamera { Priority = 9 });
        car.Sequence.LeftToOthers.Add(lamp.PlaceID);
        test.Run(60 * 40, 1f / 60);
        // After forty seconds he has the part in his hands and still has not put it in.
        Assert.True(lamp.Flags is { IsHeld: true, IsInstalled: false });

        // With the camera switched off nobody looks at the place any more, and he has forty
        // seconds to finish.
        eyes.Active = false;
        for (int second = 0; second < 40 && !car.IsFullInstalledPlaceID(lamp.PlaceID); second++) test.Run(60, 1f / 60);
        Assert.True(car.IsFullInstalledPlaceID(lamp.PlaceID));
    }

    [Theory]
    [InlineData("")]
    [InlineData("bumper back")]
    public void WhoeverStandsWhereBennoBringsAPartDoesNotHoldHimUp(string brought)
    {
        using TestStage test = Open();
        (AssistantAI benno, PlayerController player, CarView view) = (GameWorld.Self.assistantAI!, GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        CarAssembler car = view.Assembler!;
        MainCarPart lamp = car.GetCurrentPart("lights back r")!, other = car.GetCurrentPart("lights back l")!;
        lamp.PickedUp();
        Assert.True(car.TryInstallHeldPart(lamp));
        car.Bolts.Finish(lamp);
        test.Run(60 * 3, 1f / 60);
        // Puts the player 0.9 behind the point from which the part is brought in, at the height of
        // the car, so he is in the way on purpose.
        player.SetPoint((other.heldPart.GetWorldInstalledAimPosition() - 0.9f * view.Transform.Forward) with { Y = view.Transform.Position.Y }, view.Transform.Rotation);
        if (brought != "") player.Building.GrabCarPart(car.GetCurrentPart(brought)!);
        benno.Twins!.Accept();
        (float stands, float longest, Vector3 last) = (0, 0, default);
        // Up to 600 rounds of 6 frames make sixty seconds of game time, and the loop ends early
        // once the lamp is in.
        for (int i = 0; i < 60 * 10 && !car.IsFullInstalledPlaceID("lights back l"); i++)
        {
            test.Run(6, 1f / 60);
            // He counts as stuck when he holds the part and has moved less than 0.02 in a tenth of
            // a second. Five such rounds in a row give 0.5 seconds, and one real step sets the sum
            // back to 0.
            bool isStill = other.Flags.IsHeld && Vector3.Distance(last, benno.Transform.Position) < 0.02f;
            (stands, last) = (isStill ? stands + 0.1f : 0, benno.Transform.Position);
            longest = MathF.Max(longest, stands);
        }
        Assert.True(car.IsFullInstalledPlaceID("lights back l"));
        // A pause of up to three seconds is allowed, for instance while he puts the part in.
        Assert.InRange(longest, 0, 3);
    }

    [Fact]
    public void BennoLeavesTheHoodToWhomTheCarBelongs()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        while (car.Container.totalCount - car.Container.installedCount > 3) car.WholeCar.AssembleNextPart();
        // With three parts missing and five asked for, the first call stops at the last one. The
        // second call starts with only the hood left and must leave it alone as well.
        for (int call = 0; call < 2; call++)
        {
            benno.StartWorking(5);
            for (int second = 0; second < 90 && benno.IsWorking; second++) test.Run(60, 1f / 60);
            Assert.True(car.Container.IsLastLeft);
            Assert.False(car.IsInstalledPlaceId("hood"));
        }
    }

    [Fact]
    public void BennoFitsBothPartsThatAFinishedCarHasLost()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        // The car is finished first and then loses two parts, so this is not the usual order of
        // assembly.
        car.WholeCar.MakeReady();
        foreach (string place in (string[])["bumper front", "hood"])
        {
            MainCarPart part = car.GetCurrentPart(place)!;
            Assert.True(car.TryUninstall(part));
            car.Looks.PlaceAsDetached(part, kinematic: false);
        }
        // LendAHand takes no number, and both parts have to be back before he stops or ninety
        // seconds are over.
        benno.LendAHand();
        for (int second = 0; second < 90 && benno.IsWorking; second++) test.Run(60, 1f / 60);
        Assert.True(car.IsFullInstalledPlaceID("hood") && car.IsFullInstalledPlaceID("bumper front"));
    }

    [Fact]
    public void RosaCallsWhoeverHasFinishedHisCarAgain()
    {
        using TestStage test = Open();
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        QuestSystem quests = GameWorld.Self.questSystem!;
        // The mark alone must not bring the call. It comes only when the car is whole again, which
        // the two checks before and after MakeReady tell apart.
        car.Container.carData.assembledFirstTime = true;
        test.Run(90, 1f / 60);
        Assert.False(quests.IsQuestStarted("quest_bread"));
        car.WholeCar.MakeReady();
        test.Run(90, 1f / 60);
        Assert.True(quests.IsQuestStarted("quest_bread"));
    }

    [Fact]
    public void BennoStaysInTheRoomAndOffTheCarWhereverAPartLies()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        CarView car = GameWorld.Self.mainCarView!;
        car.Assembler!.WholeCar.MakeReady();
        MainCarPart bumper = car.Assembler.GetCurrentPart("bumper front")!;
        Assert.True(car.Assembler.TryUninstall(bumper));
        car.Assembler.Looks.PlaceAsDetached(bumper, kinematic: false);
        // The bumper lies 13 behind the car and 1 to the side in the car's own space, so he has to
        // fetch it from far off.
        bumper.WarpTo(car.Transform.PointToWorld(new Vector3(-1, 0.5f, -13)), Quaternion.Identity);
        benno.LendAHand();
        // One frame at a time, so that not a single step outside the room or onto the car is
        // missed.
        for (int i = 0; i < 60 * 60 && benno.IsWorking; i++)
        {
            test.Run(1, 1f / 60);
            // Being more than 0.3 above the car's origin counts as having climbed onto it.
            Assert.True(benno.IsAtHome(benno.Transform.Position) && benno.Transform.Position.Y < car.Transform.Position.Y + 0.3f, $"he walks at {car.Transform.PointToLocal(benno.Transform.Position)}");
        }
        Assert.True(car.Assembler.IsFullInstalledPlaceID("bumper front"));
    }

    [Theory]
    [InlineData(0.5f)] // on his way
    [InlineData(1)] // where he wants to stand
    public void BennoPushesNobodyAside(float share)
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        Transform player = GameWorld.Self.player!.Transform;
        benno.StaysHere = true;
        MovementAgent legs = benno.Object.Get<MovementAgent>()!;
        Vector3 from = benno.Transform.Position, goal = from + 4 * benno.Transform.Forward;
        // The goal is 4 ahead of him, so a share of 0.5 puts the player 2 along the way and 1 puts
        // him on the goal itself.
        player.Position = Vector3.Lerp(from, goal, share);
        test.Run(10, 1f / 60);
        // Noted after ten frames, so that the player's own settling on the floor is not taken for
        // a push.
        Vector3 stood = player.Position;
        // The legs move only as long as they are asked in each frame. The call returns false when
        // he has arrived, and 600 frames are the limit.
        for (int i = 0; i < 600 && legs.TryMoveToApproachPoint(goal, Vector3.UnitZ); i++) test.Run(1, 1f / 60);
        Assert.InRange(Vector3.Distance(stood, player.Position), 0, 0.05f);
        // Past a player on the way he must reach the goal to 0.1. When the player stands on the
        // goal itself, 0.8 is near enough.
        Assert.InRange(Vector3.Distance(benno.Transform.Position, goal), 0, share < 1 ? 0.1f : 0.8f);
    }

    [Fact]
    public void WhoIsWhereHeShouldBeTurnsToHisWork()
    {
        using TestStage test = Open();
        AssistantAI benno = GameWorld.Self.assistantAI!;
        benno.StaysHere = true;
        MovementAgent legs = benno.Object.Get<MovementAgent>()!;
        Vector3 here = benno.Transform.Position;
        // The goal is where he already stands, so only the turn is left to do. The second
        // direction is a half turn from the first.
        foreach (Vector3 work in (Vector3[])[Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX])
        {
            int frames = 0;
            while (legs.TryMoveToApproachPoint(here, work) && ++frames < 600) test.Run(1, 1f / 60);
            // A dot product of 0.99 allows him to be about 8 degrees off.
            Assert.True(Vector3.Dot(benno.Transform.Forward, work) > 0.99f, $"he looks to {benno.Transform.Forward} instead of {work}");
        }
    }

    [Fact]
    public void TwentyPeopleCostLessThanAMillisecondAndLeaveNothingToCleanUp()
    {
        string[] names = ["ilka", "hollin", "brack", "pell", "timm", "lunt", "moll"];
        using TestStage test = Open();
        Transform player = GameWorld.Self.player!.Transform;
        // What six frames cost without the crowd, to be taken off the later figure.
        double alone = Cost.Of(() => test.Run(6, 1f / 60));
        List<NpcController> crowd = [];
        for (int i = 0; i < 20; i++)
        {
            NpcController one = test.Stage.Content.Template($"people/{names[i % names.Length]}").Spawn<NpcController>()!;
            // Half of them near enough to look at him, and some always on their way.
            one.Transform.Position = player.Position + new Vector3(i % 5 - 2, 0, i / 5 * 1.5f - 3);
            // Numbers 0, 4, 8, 12 and 16 get legs.
            if (i % 4 == 0) one.Object.Add(new MovementAgent());
            crowd.Add(one);
        }
        // OfType drops the nulls of those who have no legs.
        List<MovementAgent> walkers = [.. crowd.Select(one => one.Object.Get<MovementAgent>()).OfType<MovementAgent>()];
        // Two seconds pass first, so that what is done only once on waking is not measured.
        test.Run(120, 1f / 60);
        int frame = 0;
        void Live()
        {
            // A tenth of a second has its share of everything, and is over before others want the processor.
            for (int i = 0; i < 6; i++, frame++)
            {
                // Whole-number division makes the goal jump: frames 0 to 199 give -2 in X, frames
                // 200 to 399 give 2. So the walkers keep getting somewhere new to go.
                foreach (MovementAgent walker in walkers) walker.TryMoveToApproachPoint(player.Position + new Vector3(frame / 200 % 2 * 4 - 2, 0, 2), Vector3.UnitZ);
                test.Run(1, 1f / 60);
            }
        }

        // Live runs six frames, hence the division by 6. The limit of alone + 6 is the same bound
        // as one millisecond a frame.
        double each = (Cost.Of(Live, limit: alone + 6) - alone) / 6;
        long bytes = Allocated.By(Live);

        output.WriteLine($"20 people: {each:0.00} ms a frame, {bytes} bytes");
        Assert.True(each < 1, $"{each} ms");
        Assert.Equal(0, bytes);
    }

    [Fact]
    public void AWayAcrossTheYardIsFoundInTwoMilliseconds()
    {
        using var test = new TestStage();
        // One unit thick and centred at -0.5, the ground has its top at height 0, where the way
        // begins and ends.
        test.AddBlock("yard", new Vector3(0, -0.5f, 0), new Vector3(160, 1, 160));
        // The remainders scatter the boats without chance, so the yard is the same in every run.
        // Number 1 stands at (-33, -9), number 2 at (4, 52).
        for (int i = 0; i < 120; i++) test.AddBlock("boat", new Vector3(i * 37 % 140 - 70, 1, i * 61 % 140 - 70), new Vector3(6, 2, 3));
        WalkMap map = test.Add("floor").Add(new WalkMap { CellSize = 0.5f });
        List<Vector3> corners = [];
        // This first search proves that there is a way at all. It is not timed, so anything the
        // map does only once stays out of the figure.
        Assert.Equal(PathStatus.Complete, map.FindPath(new Vector3(-78, 0, -78), new Vector3(78, 0, 78), corners));

        double best = Cost.Of(() => map.FindPath(new Vector3(-78, 0, -78), new Vector3(78, 0, 78), corners), limit: 2);

        output.WriteLine($"a way of {corners.Count} corners: {best:0.00} ms");
        Assert.True(best < 2, $"{best} ms");
    }

    [Fact]
    public void WhoeverTalksWithOttolineSeesHerFaceFromWhereverHeComes()
    {
        using TestStage test = Open();
        // The view may be switched off while nobody talks, so inactive objects are searched too.
        TalkView view = test.Stage.Scenes.FindFirst<TalkView>(includeInactive: true)!;
        CanisterRefillShop stall = test.Stage.Scenes.FindFirst<CanisterRefillShop>()!;
        SceneObject ottoline = stall.Object.GetInTree<NpcController>()!.Object;
        Vector3 face = ottoline.FindBelow("head")!.Transform.Position + 0.1f * Vector3.UnitY;
        List<MeshView> things = [];
        stall.Object.GetInTree(things);
        // Her own meshes would be in front of her face from nearly everywhere.
        things.RemoveAll(thing => thing.Object.IsWithin(ottoline));
        // Goes round her in steps of 22.5 degrees, 1.8 away.
        for (float turn = 0; turn < MathF.Tau; turn += MathF.Tau / 16)
        {
            view.ShowFace(ottoline, face + new Vector3(1.8f * MathF.Sin(turn), 0, 1.8f * MathF.Cos(turn)));
            Vector3 eyes = view.Transform.Position, aside = 0.1f * Vector3.Normalize(Vector3.Cross(Vector3.UnitY, face - eyes));
            // Three lines of sight, to the middle of the face and 0.1 to either side, so that
            // something covering only half of it is found too.
            foreach (Vector3 seen in (Vector3[])[face - aside, face, face + aside])
                Assert.DoesNotContain(things, thing => thing.IsOn(eyes, seen - eyes, out float distance) && distance < 1);
        }
    }

    [Fact]
    public void WhoeverTalksIsSeenFromHatToChestAndLooksAtThePlayer()
    {
        using TestStage test = Open();
        PlayerController player = GameWorld.Self.player!;
        AssistantAI benno = GameWorld.Self.assistantAI!;
        List<string> faults = [];
        // Goes through a copy, because the frames run inside could change the list, and a changed
        // list makes foreach throw.
        foreach (NpcController person in GameWorld.Self.npcs.ToArray())
            foreach ((string where, float turn, float away) in ((string, float, float)[])[("before him", 0, 1.6f), ("beside him", 90, 1.2f), ("behind him", 180, 1), ("far off", 60, 2.6f), ("on his way", 0, 1.6f)])
            {
                if (where == "on his way" && person.entityUID != "assistant") continue;
                if (where == "on his way") benno.StartWorking(2);
                test.Run(60, 1f / 60);
                // The person's forward direction, turned about the vertical, points to where the
                // player is put. He looks back along it.
                Vector3 way = Vector3.Transform(person.Transform.Forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180));
                player.SetPoint(person.Transform.Position + way * away, (-way).LookRotation());
                person.BeginTalk();
                for (int frame = 0; frame < 600 && test.Stage.Scenes.FindFirst<DialogueUI>() is not { IsOpen: true }; frame++)
                {
                    test.Run(1, 1f / 60);
                    Thread.Sleep(1);
                }
                test.Run(100, 1f / 60);
                // Faults are gathered and reported together at the end, so one run names each
                // person and place that went wrong.
                if (FaultOf(person.Object) is { } fault) faults.Add($"{person.entityUID}, {where}: {fault}");
                // The talk is ended and half a second passes, or the next wait would find this
                // dialogue still open.
                test.Stage.Scenes.FindFirst<DialogueUI>()!.Leave();
                test.Run(30, 1f / 60);
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Below the clock, which goes on meanwhile.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(9)] // two of them
    [InlineData(10)] // a tall hat
    public void SoIsWhoeverWaitsForHisCar(int order)
    {
        using TestStage test = Open();
        // The orders are numbered from 1 in the cases above, but Begin is given one less.
        GameWorld.Self.repairOrdersData.Begin(order - 1, 0);
        GameWorld.Self.sceneService.LoadRepairOrder(skipLoading: true);
        WaitingCustomer? customer = null;
        // Waits for the scene, the customer and the player together. The customer is looked for
        // only when no scene is loading, so none from a scene on its way out is kept.
        for (int frame = 0; frame < 6000 && (WorldState.IsSceneLoading || (customer = test.Stage.Scenes.FindFirst<WaitingCustomer>()) == null || GameWorld.Self.player == null); frame++)
        {
            test.Run(1, 1f / 60);
            Thread.Sleep(1);
        }
        PlayerController player = GameWorld.Self.player!;
        Vector3 place = customer!.Transform.Position + new Vector3(-1.6f, 0, 1);
        // With Y at 0 the player looks level, whatever the difference in height.
        player.SetPoint(place, ((customer.Transform.Position - place) with { Y = 0 }).LookRotation());
        test.Run(60, 1f / 60);
        customer.Use(player);
        test.Run(60, 1f / 60);
        string?[] faults = [.. customer.Object.Children.Select(FaultOf)];
        // Where two wait, it is enough that one of them is seen well. A null in the list stands
        // for a person without fault.
        Assert.True(faults.Contains(null), string.Join('\n', faults));
    }

    /// <summary>
    /// Gives the first fault found as text, or null when hat, chest, gaze and line of sight are all
    /// in order. It judges the current camera, so frames must have run since the talk began.
    /// </summary>
    static string? FaultOf(SceneObject person)
    {
        const float WordsBegin = 0.3f;
        Camera camera = Stage.Current.Drawing.Camera!;
        Transform head = person.FindBelow("head")!.Transform;
        // The hat is taken as the highest point that any mesh of the person reaches above the
        // head, so a tall one counts in full.
        List<MeshView> body = [];
        person.GetInTree(body);
        Vector3 eyes = camera.Transform.Position, face = head.Position + 0.1f * Vector3.UnitY;
        (float hat, float chest) = (ShareOf(head.Position + body.Max(view => view.ReachAbove(head)) * Vector3.UnitY), ShareOf(head.Position - 0.25f * Vector3.UnitY));
        if (hat is < 0.6f or > 1) return $"his hat is at {hat:0.00} of the picture";
        if (chest is < WordsBegin or > 0.75f) return $"his chest is at {chest:0.00} of the picture";
        // 1 means that he looks straight into the camera, and 0.85 lets him be about 32 degrees
        // off.
        float turned = Vector3.Dot(head.Forward, Vector3.Normalize(eyes - face));
        if (turned < 0.85f) return $"he looks away, {turned:0.00}";
        // The person's own colliders are left out, and a hit on the player is no fault. Anything
        // else between camera and face is named.
        return Stage.Current.Physics.Ray(eyes, face - eyes, Vector3.Distance(face, eyes), new HitFilter(LayerMask.All, WithTriggers: false, Except: person), out Hit hit) && hit.Object.GetUpwards<PlayerController>() == null ? $"'{hit.Object.Name}' is before him" : null;

        // A point straight ahead lies in the middle of the picture, so its Y is half the height.
        // With a middle of 360, a place at 540 gives 540 / 360 / 2 = 0.75, counted from the
        // bottom.
        float ShareOf(Vector3 place) => camera.ToScreen(place).Y / camera.ToScreen(camera.Transform.Position + camera.Transform.Forward).Y / 2;
    }

    [Fact]
    public void WhoeverComesBackIntoTownStillSeesWhomHeTalksTo()
    {
        using TestStage test = Open();
        NpcController ottoline = test.Stage.Scenes.FindFirst<CanisterRefillShop>()!.Object.GetInTree<NpcController>()!;
        for (int visit = 0; visit < 2; visit++)
        {
            TalkView left = test.Stage.Scenes.FindFirst<TalkView>(includeInactive: true)!;
            // The copy takes the place of a view that is destroyed, as when the scene has been
            // loaded anew. The second round does it again with the very view used in the first, so
            // a reference kept from there would be a dead one.
            SceneObject view = left.Object.Copy();
            left.Object.DestroyNow();
            ottoline.BeginTalk();
            for (int frame = 0; frame < 600 && test.Stage.Scenes.FindFirst<DialogueUI>() is not { IsOpen: true }; frame++)
            {
                test.Run(1, 1f / 60);
                Thread.Sleep(1);
            }
            // Talking must switch on the copy, which shows that the current view was found.
            Assert.True(view.Active, $"at visit {visit + 1} he stays far off");
            test.Stage.Scenes.FindFirst<DialogueUI>()!.Leave();
            test.Run(60, 1f / 60);
        }
    }

    /// <summary>
    /// The caller owns the stage and disposes of it. Folder and first scene are set before the
    /// first frame runs, because the start reads them from there on.
    /// </summary>
    TestStage Open()
    {
        var test = new TestStage(GameContent.Shared);
        GlobalGameInit start = test.Stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (folder, "desert");
        while (!start.IsDone || WorldState.IsSceneLoading)
        {
            test.Run(1, 1f / 60);
            // A moment of real time too, for work that does not go on inside the stepped frames.
            Thread.Sleep(1);
        }
        return test;
    }
}
