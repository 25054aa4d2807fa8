namespace Kestrum;

/// <summary>What one wants to know before a round: the way, what it pays, and how it went before.</summary>
public sealed class RegattaPreviewUI : Component
{
    const float Drawn = 0.4f; // seconds of the drive from one point of the line to the next

    [Authored] MinimapUI map = null!;
    [Authored] Label prize = null!, condition = null!, best = null!;

    public void Show(Regatta regatta, RegattaRound? own)
    {
        map.SetDataForScene(ERaceSceneType.Desert);
        if (RoundCode.Read(regatta.town[0]) is { } driven) map.SetPath(WayOf(driven, regatta.gates[0].Transform.Position));
        prize.Text = regatta.PrizeText;
        condition.Text = regatta.ConditionText;
        best.Text = own == null ? RLM.Translate("race_never") : UIUtils.GetTimeAsStr(own.seconds);
    }

    static RaceSplineData WayOf(RegattaRound round, Vector3 start)
    {
        var points = new RaceSplineData.Point[(int)(round.seconds / Drawn)];
        for (int i = 0; i < points.Length; i++)
        {
            Vector3 here = round.PlaceAt(i * Drawn);
            points[i] = new RaceSplineData.Point { position = start + here, forward = here - round.PlaceAt((i - 1) * Drawn) };
        }
        return new RaceSplineData { points = points };
    }
}
