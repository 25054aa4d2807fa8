namespace Kestrum;

/// <summary>Somebody asks the player to a race, face to face: who he is, what he has to say now, and which race it is.</summary>
public sealed class HostAsks : LeaveQuestion
{
    [Authored] Image face = null!;
    [Authored] Label hostName = null!, words = null!, race = null!;
    [Authored] Narrator voice = null!;
    [Authored] RaceLooks looks = null!;

    public void Ask(LevelMeta host, LevelData saved, RaceMeta which, Action whenComing)
    {
        if (Object.Active) return;
        LevelDialogueData talk = HostTalks.TakeNext(host, saved) ?? HostTalks.Last(host, saved);
        (face.Sprite, hostName.Text) = (host.characterIcon, RLM.Translate(host.hostName));
        words.Text = talk.Words;
        string kind = which.lapsCount > 1 ? RLM.TranslateInsert("race_laps", $"{which.lapsCount}") : RLM.Translate(looks.NameOf(which.raceType));
        race.Text = $"{RLM.Translate(which.racePathSceneName)} · {kind}";
        Ask(whenComing);
        voice.Say(host.hostName, talk.characterDialogues[0].lines[0]);
    }

    protected override void OnDisabled()
    {
        voice.Stop();
        base.OnDisabled();
    }
}
