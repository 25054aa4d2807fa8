namespace Kestrum;

/// <summary>Somebody who stands about and can be talked to.</summary>
[Needs<Animator>]
public sealed class NpcController : HeroEntity, IEveryFrame
{
    const int Gestures = 3;
    const float Forgets = 1.6f, TurnsPerSecond = 4, Facing = 0.9999f, HandsOver = 0.4f;

    static readonly Vector3 beforeHisChest = new(0, 1.1f, 0.3f), eyesOfThePlayer = new(0, 1.65f, 0);

    /// <summary>What comes to mind, one thing each time.</summary>
    public CharacterDialogue smallTalk = null!;

    /// <summary>Whoever comes nearer is waved at and looked at. Dancers have no eyes for that until one talks to them.</summary>
    public float greetDistance;

    Quaternion usual;
    int nextLine, nextGesture;
    bool hasNoticed;

    Animator Body => field ??= Object.Get<Animator>()!;
    Face? Looks => field ??= Object.Get<Face>();

    public bool CanTalk => smallTalk.lines.Count > 0;

    /// <summary>The name ids of what he waits for at this time.</summary>
    [NotAuthored] public List<string> acceptedItems { get; } = [];

    public bool CanTakeItem(string nameId) => acceptedItems.Contains(nameId);

    /// <summary>It goes from hand to hand and is his from now on.</summary>
    public void TakeItem(PlaceableProp item)
    {
        item.PlaceAnimated(Transform, beforeHisChest, Vector3.Zero, HandsOver);
        StartRoutine(PutAway(item.Object));
    }

    bool IsTalking
    {
        get;
        set => Body.Set("talk", field = value);
    }

    public string BeginTalk()
    {
        string line = smallTalk.lines[nextLine++ % smallTalk.lines.Count];
        Say(line);
        return line;
    }

    /// <summary>With hands and lips, until <see cref="EndTalk"/>. The line is the key of a text.</summary>
    public void Say(string line)
    {
        IsTalking = true;
        Body.Set("gesture", nextGesture++ % Gestures);
        Looks?.Say(RLM.Translate(line));
    }

    public void HitBySnowball() => Body.Play("SnowBallHit");

    public void EndTalk()
    {
        IsTalking = false;
        Looks?.FallSilent();
    }

    public void EveryFrame(float seconds)
    {
        if (GameWorld.Self.player is not { } player || !player.IsAlive()) return;
        Vector3 way = (player.Transform.Position - Transform.Position) with { Y = 0 };
        bool notices = way.Length() < greetDistance * (hasNoticed ? Forgets : 1), faces = notices || IsTalking;
        if (Looks != null) Looks.LookAt = faces ? player.Transform.Position + eyesOfThePlayer : null;
        if (notices && !hasNoticed) Body.Trigger("wave");
        hasNoticed = notices;
        Quaternion wanted = faces ? way.LookRotation() : usual;
        if (MathF.Abs(Quaternion.Dot(wanted, Transform.Rotation)) < Facing)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, wanted, 1 - MathF.Exp(-TurnsPerSecond * seconds));
    }

    static IEnumerator<Wait> PutAway(SceneObject item)
    {
        yield return Wait.Seconds(2 * HandsOver);
        item.Active = false;
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        foreach (string line in smallTalk.lines) RLM.CheckText(complaints, "smallTalk", line);
    }

    protected override void OnStarted() => usual = Transform.Rotation;
}
