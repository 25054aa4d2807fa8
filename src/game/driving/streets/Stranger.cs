namespace Kestrum;

/// <summary>Somebody in the street has a word for the player, and goes on with what he does.</summary>
public sealed class Stranger : Usable
{
    const float SecondsToRead = 3.5f, LooksUp = 1.65f;

    /// <summary>Nothing when he has no time.</summary>
    [NotAuthored]
    public Remarks? Remarks
    {
        get;
        set => (field, nameId) = (value, value?.Who ?? "");
    }

    public bool HasTime => Remarks != null;

    /// <summary>Told where somebody stands who comes up to him: nobody walks away from that.</summary>
    [NotAuthored] public Action<Vector3>? Meets { get; set; }

    [Handed] readonly IWithSaves saves = null!;

    Face? Looks => field ??= Object.Get<Face>();

    public override Offer? MainNow => Remarks?.Talk;

    /// <summary>He means the car.</summary>
    public override bool IsSeenThrough(PlayerState player) => !HasTime || player.HoldsSomething();

    public override void Use(PlayerController player)
    {
        if (Remarks is not { Words: var all }) return;
        string words = RLM.Translate(saves.ds.GetOrLoad<HeardInTown>().Next(all));
        Looks?.LookAt = player.Transform.Position + LooksUp * Vector3.UnitY;
        Looks?.Say(words);
        PlayerMessages.Self?.ClearQueueAndView(); // he may have asked somebody else a moment ago
        PlayerMessages.Self?.Print(new PrintMsgArgs(words, SecondsToRead, 1) { isSpoken = true });
    }
}
