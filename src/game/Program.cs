/*
 * Starts the program: reads the options, prepares the content and then does one job, ending with 0
 * when it went well and 1 when not. Checking, packing, the race table and the assembling run are
 * tried in this order and end before a window opens. Only the game itself goes on to the
 * rehearsals, the window and the stage. A demo that asks for a restart is started again with the
 * arguments as they stand after a garage was added.
 */
using System.Runtime;
using Kestrum;

LaunchOptions options = LaunchOptions.Read(args);
if (options.Mistake != null || options.ShowsHelp)
{
    Console.WriteLine(options.Mistake ?? LaunchOptions.Help);
    return options.Mistake == null ? 0 : 1;
}

if (options.PlaysItself)
{
    // What a demo buys and wins is none of the player's business.
    if (options.IsInOwnGarage)
    {
        Console.WriteLine("This would play in your own garage; leave out --data, or name another folder.");
        return 1;
    }
    // The arguments are changed along with the options because a restart is given these: with the
    // folder named in them, the demo finds the same garage again.
    args = options.InAGarageOfItsOwn(args);
    options = LaunchOptions.Read(args);
}

try
{
    // What .NET translates while the game starts it notes beside the program, and does it on another processor the next time.
    if (!options.ChecksContent)
    {
        ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
        ProfileOptimization.StartProfile("start.profile");
    }
    SpareMemory.ShareBetweenThreads();
    SpareMemory.Separate();
    var content = new Content(ContentFolder.Find(), ContentFolder.Code);
    Drawing.Register(content);
    Interface.Register(content);
    Mixer.Register(content);
    if (options.ChecksContent)
    {
        // The roads are checked only when the content itself shows no mistakes.
        if (Report.Mistakes(content.Check() is { Count: > 0 } mistakes ? mistakes : RoadsOfRaces.Check(content))) return 1;
        Report.TextsInEnglish(content);
        return 0;
    }
    if (options.PacksModels)
    {
        Drawing.PackModels(content, ContentFolder.Find());
        return 0;
    }
    // An empty list matches too and means all hosts; only null passes on.
    if (options.Hosts is { } hosts)
    {
        RaceTable.Print(content, hosts);
        return 0;
    }
    if (options.Assembles != ECarID.None) return new AssemblingRun(content, options.Assembles).Run() ? 0 : 1;

    // While the window opens.
    content.ReadAhead("start/game");
    Rehearsals.Add(FallRehearsal.Run);
    Rehearsals.Add(HandGrip.Rehearse);
    Rehearsals.Translate(typeof(HeldCarPart), typeof(PlayerAnimator), typeof(ScrewCamera), typeof(CarDoorPlayerDetector), typeof(PlayerSeat), typeof(CarWheels), typeof(CarTrunk), typeof(TutorialHand), typeof(WholeCar), typeof(FreeShot), typeof(Wrench), typeof(TrafficBody), typeof(Quorv_Damage), typeof(Quorv_WheelCollider), typeof(Quorv_Stability), typeof(Quorv_Camera), typeof(TextShape), typeof(DropRoom), typeof(Physics), typeof(Intent), typeof(WayThere), typeof(RoadMap));
    Rehearsals.Translate(typeof(GameStateMachine), typeof(GarageWay), typeof(UIService), typeof(StateGarageCars), typeof(GarageCarsMenu), typeof(CarsShopUI), typeof(StateBodyKitsShop), typeof(BodyKitsMenu), typeof(BodyKitsUI), typeof(KitShop), typeof(KitsOnShow), typeof(DecalsManager), typeof(StatePaintMode), typeof(DecalsUI), typeof(StateSettingsMenu), typeof(SettingsUI), typeof(GlobalChallengesUI), typeof(CouponsUI), typeof(KeySigns));
    Rehearsals.Add(() => BasicSettingsEditor.Rehearse(content));
    // Also true for a demo or race named without a scene, because Game.Run fills in the scene only
    // later.
    if (options.Scene == null)
    {
        _ = content.Asset<Sprite>("ui/backdrops/boathouse").GetReady();
        Rehearsals.TranslateAtOnce(typeof(PlayerEyes), typeof(TalkView), typeof(MovementAgent), typeof(PlaceableProp), typeof(ClampWireRenderer), typeof(PaintInstrument), typeof(DrivingLine));
        RecordText.GetReady(typeof(GlobalPlayerData), typeof(PlayerCarsData), typeof(CareerData), typeof(KitsSaves));
        foreach (string first in new[] { "scenes/boot", "scenes/main_menu", "ui/garage/menu" }) content.ReadAhead(first);
    }

    int restartsAfter;
    bool elsewhere;
    using (var window = Window.Open(new WindowOptions { Title = "Kestrum", Width = options.Width, Height = options.Height }))
    using (var stage = new Stage(content))
    {
        var game = new Game(window, stage);
        // Leaving here still disposes the stage and the window, in that order.
        if (!game.Run(options)) return 1;
        (restartsAfter, elsewhere) = (game.RestartsAfterLine, game.RestartsElsewhere);
    }
    // Stands behind the block so that window and stage are closed before the game starts again.
    // Lines of a demo count from 1, so 0 can mean no restart.
    return restartsAfter > 0 ? Relaunch.After(restartsAfter, elsewhere ? options.Elsewhere(args) : args) : 0;
}
catch (Exception trouble) when (trouble is WindowException or ContentException)
{
    // These two kinds carry a message meant for whoever started the program, so it is printed
    // without a stack trace; other exceptions are not caught here.
    Console.WriteLine(trouble.Message);
    return 1;
}
