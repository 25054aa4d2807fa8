namespace Kestrum;

/// <summary>Somebody in the street has a word for the player, and goes on with what he does.</summary>
public sealed class Stranger : Usable
{
    const float SecondsToRead = 3.5f, LooksUp = 1.65f;

    /// <summary>The keys of texts: each time he is spoken to he says the next one.</summary>
    [NotAuthored] public List<string> Words { get; set; } = [];

    [NotAuthored] public int Next { get; set; }

    [NotAuthored] public bool HasTime { get; set; }

    /// <summary>Told where somebody stands who comes up to him: nobody walks away from that.</summary>
    [NotAuthored] public Action<Vector3>? Meets { get; set; }

    Face? Looks => field ??= Object.Get<Face>();

    public override Offer? MainNow => HasTime ? main : null;

    /// <summary>He means the car.</summary>
    public override bool IsSeenThrough(PlayerState player) => !HasTime || player.HoldsSomething();

    public override void Use(PlayerController player)
    {
        string words = RLM.Translate(Words[Next++ % Words.Count]);
        Looks?.LookAt = player.Transform.Position + LooksUp * Vector3.UnitY;
        Looks?.Say(words);
        PlayerMessages.Self?.ClearQueueAndView(); // he may have asked somebody else a moment ago
        PlayerMessages.Self?.Print(new PrintMsgArgs(words, SecondsToRead, 1) { isSpoken = true });
    }
}
