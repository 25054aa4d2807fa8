namespace Kestrum;

/// <summary>Somebody who stands about and can be talked to.</summary>
[Needs<Animator>]
public sealed class NpcController : HeroEntity, IEveryFrame, IChecked
{
    const float Forgets = 1.6f, TurnsPerSecond = 4, Facing = 0.9999f;

    /// <summary>What comes to mind, one thing each time.</summary>
    public CharacterDialogue smallTalk = null!;

    /// <summary>Whoever comes nearer is waved at and looked at. Dancers have no eyes for that.</summary>
    public float greetDistance;

    Quaternion usual;
    int nextLine;
    bool hasNoticed;

    Animator Body => field ??= Object.Get<Animator>()!;

    public bool CanTalk => smallTalk.lines.Count > 0;

    public string BeginTalk()
    {
        Body.Set("talk", true);
        return smallTalk.lines[nextLine++ % smallTalk.lines.Count];
    }

    public void EndTalk() => Body.Set("talk", false);

    public void EveryFrame(float seconds)
    {
        if (greetDistance <= 0 || GameWorld.Self.player is not { } player || !player.IsAlive()) return;
        Vector3 way = (player.Transform.Position - Transform.Position) with { Y = 0 };
        bool notices = way.Length() < greetDistance * (hasNoticed ? Forgets : 1);
        if (notices && !hasNoticed) Body.Trigger("wave");
        hasNoticed = notices;
        Quaternion wanted = notices ? way.LookRotation() : usual;
        if (MathF.Abs(Quaternion.Dot(wanted, Transform.Rotation)) < Facing)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, wanted, 1 - MathF.Exp(-TurnsPerSecond * seconds));
    }

    void IChecked.Check(Complaints complaints)
    {
        foreach (string line in smallTalk.lines) RLM.CheckText(complaints, "smallTalk", line);
    }

    protected override void OnStarted() => usual = Transform.Rotation;
}
