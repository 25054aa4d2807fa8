namespace Kestrum;

/// <summary>Lies about somewhere. Whoever picks it up has a new tune in all his cars.</summary>
public sealed class MusicRecord : GenericHeldProp
{
    /// <summary>Its entity uid is that of its tune.</summary>
    public override void TakenBy(PlayerController player)
    {
        MusicRecordSave save = GameWorld.Self.Data.gpd.musicSaves.GetOrMake(entityUID);
        if (save.found) return;
        save.found = true;
        string name = GameWorld.Self.musicDb.Find(entityUID)?.titleName ?? entityUID;
        PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.TranslateInsert("msg_unlocked_music", name), 4, 1));
    }

    /// <summary>Those he has found are in his radio, and no longer on a wall.</summary>
    protected override void OnStarted()
    {
        if (GameWorld.Self?.Data.gpd is { } player && player.musicSaves.GetOrMake(entityUID).found) Object.Active = false;
    }
}
