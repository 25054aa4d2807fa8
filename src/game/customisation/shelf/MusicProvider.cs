/*
 * Sells one kind of car audio part, and musicPartType decides nearly every path. Door speakers
 * come from a content folder at one price, can be bought repeatedly, and are noted in the owner's
 * looseSpeakers, from which LayOut puts them back into the scene. Subwoofers and amplifiers come
 * from the part databases; a car has one at each Place, so PlaceOf marks the one it has and Give
 * lets the assembler swap it. Both ways of giving end in Hand.
 */
namespace Kestrum;

/// <summary>The parts of a stereo: a subwoofer for the trunk, an amplifier for that, and speakers for the doors.</summary>
public sealed class MusicProvider : CarPartProvider
{
    const string DoorSpeakers = "accessories/speakers/", Others = "models/kits/", Simplest = "models/car_saloon/";

    [Handed] readonly GameWorld world = null!;
    const float DoorSpeakerAbove = 0.11f;

    [Authored] EMusicPartType musicPartType;

    public override string Title => musicPartType switch { EMusicPartType.Main => "select_speaker", EMusicPartType.Amp => "select_amp", _ => "select_door_speaker" };
    public override string About => musicPartType switch { EMusicPartType.Main => "speakers_about", EMusicPartType.Amp => "amps_about", _ => "door_speakers_about" };
    public override string? Sponsor => "music_part";

    /// <summary>
    /// Built anew at each reading, always as a single list, so the menu shows no tabs for it.
    /// </summary>
    public override IReadOnlyList<IReadOnlyList<Ware>> Wares => [[.. musicPartType == EMusicPartType.DoorDynamic ? DoorWares : OtherWares]];

    /// <summary>
    /// The id is what follows the folder in the path: "accessories/speakers/x" becomes "x".
    /// MakeModel puts the same folder in front again, so the two must agree.
    /// </summary>
    IEnumerable<Ware> DoorWares =>
        from path in Stage.Content.List(DoorSpeakers.TrimEnd('/'))
        let uid = path[DoorSpeakers.Length..]
        select new Ware(uid, Picture("speakers", uid), RLM.TranslateName(uid), world.economy.musicDoorDynamicPrice);

    /// <summary>
    /// A part needs an entry in both databases: the kit data says where it belongs, the music data
    /// gives price and power. Without the second it is not offered. The cheapest comes first.
    /// </summary>
    IEnumerable<Ware> OtherWares =>
        from part in world.kitsMetaDb.kitMetaData.Values
        where part.placeId == Place && world.musicDb.GetPart(part.ID) != null
        let does = world.musicDb.GetPart(part.ID)
        orderby does.price
        select new Ware(part.ID, Picture("music", part.ID), RLM.TranslateName(part.ID), does.price, RLM.Percent(does.powerPoints));

    /// <summary>
    /// Only for subwoofers and amplifiers. Door speakers would get the amplifier's place, so
    /// whoever reads this has to rule them out first.
    /// </summary>
    string Place => musicPartType == EMusicPartType.Main ? CarAssembler.PlaceId_MusicMain : CarAssembler.PlaceId_MusicAmp;

    /// <summary>Of speakers for its doors a car takes several.</summary>
    public override string? PlaceOf(Ware ware, PlayerController player) =>
        musicPartType == EMusicPartType.DoorDynamic || player.assembler?.GetCurrentPart(Place) is not { Object.Active: true } part || part.ID != ware.Id ? null : part.Flags.IsInstalled ? "kits_worn" : "kits_waiting";

    public override void Give(Ware ware, PlayerController player)
    {
        if (musicPartType != EMusicPartType.DoorDynamic) Stage.Tasks.Forget(Change(ware.Id, player));
        else if (Speakers.SpawnMultiSocketPart(ware.Id, null) is { } speaker)
        {
            // The speaker and the saved list get the same data, by which LayOut later knows that
            // this one is already there. If nothing could be spawned, nothing is noted.
            var bought = new MultisocketPartData(speaker.ID, speaker.PlaceID);
            speaker.SetMultisocketData(bought);
            player.world.Data.gpd.looseSpeakers.Add(bought);
            Hand(speaker, player);
        }
    }

    public override void LayOut(GlobalPlayerData owner)
    {
        if (musicPartType != EMusicPartType.DoorDynamic) return;
        // Gathered once before the loop, so that only speakers missing from the scene are spawned.
        // The number grows with those alone and leaves no gaps: the fourth, number 3, begins the
        // second row, 0.2 to the side and 0.15 higher than the first row.
        var there = new List<MusicCarPart>();
        Stage.Scenes.FindAll(there);
        int number = 0;
        foreach (MultisocketPartData data in owner.looseSpeakers)
            if (!there.Exists(one => one.MultisocketData == data) && Speakers.SpawnMultiSocketPart(data.placeId!, data.uid) is { } speaker)
            {
                speaker.SetMultisocketData(data);
                speaker.heldPart.PlaceAsDetached(OnFloor(number++), Transform.Rotation);
            }
    }

    /// <summary>The simplest one is what every car comes with.</summary>
    protected override SceneObject? MakeModel(Ware ware) => Stage.Content.Template(
        musicPartType == EMusicPartType.DoorDynamic ? DoorSpeakers + ware.Id : ware.Id is CarAssembler.UID_Default_Main or CarAssembler.UID_Default_Amp ? Simplest + Place : Others + ware.Id).Spawn();

    /// <summary>It faces the player.</summary>
    protected override void Arrange(SceneObject model) => model.Transform.SetLocalPose(
        musicPartType == EMusicPartType.DoorDynamic ? Vector3.UnitY * DoorSpeakerAbove : default, musicPartType == EMusicPartType.DoorDynamic ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));

    static Sprite? Picture(string folder, string uid) => Stage.Current.Content.Asset<Sprite>($"ui/accessories/{folder}/{uid}");

    /// <summary>A car has one of these; the old one makes room.</summary>
    async Task Change(string uid, PlayerController player)
    {
        CarAssembler assembler = player.assembler!;
        // It sat on the old subwoofer, and nobody gets at the bolts of the new one below it.
        if (musicPartType == EMusicPartType.Main && assembler.GetCurrentPart(CarAssembler.PlaceId_MusicAmp) is { Flags.IsInstalled: true } amplifier && assembler.TryUninstall(amplifier))
            amplifier.heldPart.PlaceAsDetached(OnFloor(0), Transform.Rotation);
        // The player may be gone once the wait is over; then there is no hand to put the part
        // into.
        if (await assembler.Variants.ChangeCarPartToUID(Place, uid) is not { } part || !player.IsAlive()) return;
        assembler.Music.TryUpdateMusicAmpSocket();
        Hand(part, player);
    }

    /// <summary>
    /// The part is moved to the table first, so it starts from there on its way to the hand.
    /// </summary>
    void Hand(MainCarPart part, PlayerController player)
    {
        part.Transform.SetPose(table.Position, table.Rotation);
        player.Hands.PutIntoHand(part);
    }
}
