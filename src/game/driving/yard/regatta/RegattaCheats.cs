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
}
