namespace Kestrum;

/// <summary>Somebody who dances to the player's music has a word for him, and dances on.</summary>
public sealed class PartyGuest : Usable
{
    const float SecondsToRead = 3.5f, LooksUp = 1.65f;

    /// <summary>The key of a text.</summary>
    [NotAuthored] public string Word { get; set; } = "";

    [NotAuthored] public bool IsDancing { get; set; }

    Face? Looks => field ??= Object.Get<Face>();

    public override Offer? MainNow => IsDancing ? main : null;

    /// <summary>He means the car.</summary>
    public override bool IsSeenThrough(PlayerState player) => !IsDancing || player.HoldsSomething();

    public override void Use(PlayerController player)
    {
        string words = RLM.Translate(Word);
        Looks?.LookAt = player.Transform.Position + LooksUp * Vector3.UnitY;
        Looks?.Say(words);
        PlayerMessages.Self?.Print(new PrintMsgArgs(words, SecondsToRead, 1) { isSpoken = true });
    }
}
