namespace Kestrum;

/// <summary>The host as he stands by the road: he has a name, turns to whoever comes, and can be spoken to.</summary>
public sealed class HostInPerson : Usable, IEveryFrame
{
    const float Notices = 14, TurnsPerSecond = 4, Facing = 0.9999f, LooksUp = 1.65f, SecondsToRead = 4; // the first in meters

    [Handed] readonly IWithPlayer world = null!;

    [NotAuthored] public Passerby Stand { get; set; } = null!;
    [NotAuthored] public Action? SpokenTo { get; set; }

    Face? Looks => field ??= Object.Get<Face>();

    public override bool IsSeenThrough(PlayerState player) => player.HoldsSomething();
    public override void Use(PlayerController player) => SpokenTo?.Invoke();

    public void Say(string words)
    {
        Looks?.Say(words);
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate(nameId)}: {words}", SecondsToRead, 1) { isSpoken = true });
    }

    public void EveryFrame(float seconds)
    {
        Vector3 way = world.player is { } player ? (player.Transform.Position - Transform.Position) with { Y = 0 } : default;
        bool notices = way != default && way.LengthSquared() < Notices * Notices;
        Looks?.LookAt = notices ? world.player!.Transform.Position + LooksUp * Vector3.UnitY : null;
        // Who gets out of a car's way looks at that.
        if (notices && Stand.CanCome && way.LookRotation() is var wanted && MathF.Abs(Quaternion.Dot(wanted, Transform.Rotation)) < Facing)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, wanted, 1 - MathF.Exp(-TurnsPerSecond * seconds));
    }
}
