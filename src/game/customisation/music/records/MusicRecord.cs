namespace Kestrum;

/// <summary>Lies about somewhere. Whoever picks it up has a new tune in all his cars. Its entity uid is that of its tune.</summary>
public sealed class MusicRecord : GenericHeldProp
{
    const float Above = 0.3f, Deepest = 3;

    [Handed] readonly WorldData data = null!;

    MusicRecordSave? SaveOf(string tune) => data.gpd?.musicSaves.GetOrMake(tune);

    public override void TakenBy(HeroEntity player)
    {
        if (SaveOf(entityUID) is not { found: false } save) return;
        save.found = true;
        string name = player.world.musicDb.Find(entityUID)?.titleName ?? entityUID;
        PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.TranslateInsert("msg_unlocked_music", name), 4, 1));
    }

    /// <summary>Those he has found are in his radio, and nowhere else.</summary>
    protected override void OnStarted()
    {
        if (SaveOf(entityUID)?.found == true) Object.Active = false;
        else StartRoutine(LieDown());
    }

    /// <summary>On whatever is below it. The ground of a large scene comes later than what lies on it.</summary>
    IEnumerator<Wait> LieDown()
    {
        var below = new HitFilter(LayerMask.All, WithTriggers: false, Except: Object);
        Hit hit = default;
        do yield return Wait.Seconds(1);
        while (!prop.isHeld && !Stage.Physics.Ray(Transform.Position + Vector3.UnitY * Above, -Vector3.UnitY, Deepest, below, out hit));
        if (!prop.isHeld) prop.WarpTo(hit.Point);
    }
}
