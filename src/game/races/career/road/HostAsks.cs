namespace Kestrum;

/// <summary>Somebody asks the player to a race, face to face: who he is, which race it is, and what he has not said yet.</summary>
public sealed class HostAsks : LeaveQuestion
{
    [Authored] Image face = null!;
    [Authored] Label hostName = null!, words = null!, race = null!;
    [Authored] Narrator voice = null!;
    [Authored] RaceLooks looks = null!;

    public void Ask(LevelMeta host, LevelData saved, RaceMeta which, Action whenComing)
    {
        if (Object.Active) return;
        LevelDialogueData? news = HostTalks.TakeNext(host, saved);
        (face.Sprite, hostName.Text) = (host.characterIcon, RLM.Translate(host.hostName));
        words.Object.Active = news != null;
        words.Text = news?.Words ?? "";
        string kind = which.lapsCount > 1 ? RLM.TranslateInsert("race_laps", $"{which.lapsCount}") : RLM.Translate(looks.NameOf(which.raceType));
        race.Text = $"{RLM.Translate(which.racePathSceneName)} · {kind}";
        Ask(whenComing);
        if (news != null) voice.Say(host.hostName, news.characterDialogues[0].lines[0]);
    }

    protected override void OnDisabled()
    {
        voice.Stop();
        base.OnDisabled();
    }
}
