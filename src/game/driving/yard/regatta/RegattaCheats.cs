namespace Kestrum;

[Cheats("Regatta", "map-finish")]
sealed class RegattaCheats(GameWorld world)
{
    /// <summary>The code of the player's best round, in whose name one likes: so the town's rounds were made.</summary>
    public string MyRound(string name = "")
    {
        RegattaRound round = RegattaSaves.Of(world.ds).own is { } own ? RoundCode.Read(own)! : throw new DemoFailure("he has not driven one yet");
        if (name != "") round.name = name;
        return $"{round.seconds:0.00} s: {RoundCode.Write(round)}";
    }

    /// <summary>So many metres before his seat: with one it falls onto the hood.</summary>
    public void BallBeforeHim(int metres = 1)
    {
        if (world.player is not { car: { } car } || Stage.Current.Scenes.FindFirst<Regatta>() is not { } regatta) throw new DemoFailure("he sits in no car beside the regatta");
        regatta.ball.WarpToPosition(car.Transform.PointToWorld(new Vector3(0.2f, metres > 3 ? 1.2f : 2.4f, metres)));
    }
}
