namespace Kestrum;

/// <summary>Whose car it is waits in the workshop, has something to say when asked, and gives an opinion at the end.</summary>
public sealed class WaitingCustomer : Usable, IEveryFrame
{
    const int Gestures = 3;
    const float SecondsOfTalk = 3.2f, TurnsPerSecond = 4, WipesFace = 2, Grudge = 8;
    const float GoesOn = 0.15f, LooksElsewhere = 0.99f; // metres; the cosine of 8 degrees

    [Handed] readonly IWithPlayer world = null!;

    static readonly Vector3 eyesOfThePlayer = new(0, 1.65f, 0), beside = new(-0.75f, 0, 0.15f);
    static readonly Vector3 body = new(0.45f, 1.8f, 0.35f);

    readonly List<(Transform Stands, Animator Body, Face Looks)> people = [];
    readonly List<MakesWay> steps = [];
    string order = "";
    int saidSoFar;
    double lastShower = double.NegativeInfinity;
    Routine? talking, seen;
    readonly HiddenHands hands = new();

    /// <summary>Shows the player who answers him.</summary>
    public TalkView view = null!;

    /// <summary>What people do.</summary>
    public Motions motions = null!;

    /// <summary>Told what is said.</summary>
    [NotAuthored] public Action<string>? Said;

    /// <summary>Somebody wants to know more.</summary>
    [NotAuthored] public Action? Asked;

    public async Task Bring(RepairOrder order)
    {
        (this.order, nameId) = (order.id, order.OwnersName);
        foreach (string name in order.people)
        {
            SceneObject person = (await Stage.Scenes.TemplateAsync($"models/person_{name}")).Spawn(Object);
            Animator animator = person.Add(new Animator { Motions = motions });
            animator.Set("lively", true);
            person.Add(new BoxCollider { Center = body with { X = 0, Y = body.Y / 2, Z = 0 }, Size = body });
            person.Transform.LocalPosition = beside * people.Count;
            people.Add((person.Transform, animator, person.Add(new Face { mood = EMood.Warm })));
            steps.Add(new MakesWay(person.Transform, animator));
        }
    }

    /// <summary>Whoever asks looks at him, and not at the corner with the order.</summary>
    public override void Use(PlayerController player)
    {
        string answer = Remark();
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Say(answer, SecondsOfTalk);
        if (seen is not { IsRunning: true }) seen = StartRoutine(LookAtSpeaker(player));
        Asked?.Invoke();
    }

    /// <summary>He follows the work, and has something to say about it; tells what.</summary>
    public string Remark()
    {
        string remark = $"{order}_wait_{saidSoFar++ % 2 + 1}";
        Say(RLM.Translate(remark));
        return remark;
    }

    (Transform Stands, Animator Body, Face Looks) Speaker => people[saidSoFar % people.Count];

    public void Say(string line)
    {
        if (people.Count == 0) return;
        talking?.Stop();
        talking = StartRoutine(Talk(Speaker, line));
        Said?.Invoke(line);
    }

    /// <summary>Whoever is hit wipes his face and says what he thinks of it.</summary>
    public override void GetWet(Vector3 place)
    {
        if (Stage.Clock.Seconds - lastShower < Grudge) return;
        lastShower = Stage.Clock.Seconds;
        talking?.Stop();
        talking = StartRoutine(WipeFace(people.MinBy(one => Vector3.DistanceSquared(one.Stands.Position, place))));
    }

    public void EveryFrame(float seconds)
    {
        if (world.player is not { } player) return;
        foreach (MakesWay one in steps) one.Before(player, seconds);
        Vector3 eyes = view.Object.Active ? view.Transform.Position : player.Transform.Position + eyesOfThePlayer;
        foreach ((Transform stands, _, Face looks) in people)
        {
            looks.LookAt = eyes;
            Vector3 way = (eyes - stands.Position) with { Y = 0 };
            if (way.LengthSquared() > 0.1f) stands.Rotation = Quaternion.Slerp(stands.Rotation, way.LookRotation(), 1 - MathF.Exp(-TurnsPerSecond * seconds));
        }
    }

    /// <summary>As long as he speaks, or until whoever asked goes on with his work: the clock runs.</summary>
    IEnumerator<Wait> LookAtSpeaker(PlayerController player)
    {
        Transform eyes = player.rotatable;
        (Vector3 stood, Vector3 looked) = (eyes.Position, eyes.Forward);
        view.ShowFace(Speaker.Stands.Object, stood);
        hands.Hide(player);
        for (float left = SecondsOfTalk; left > 0 && Vector3.DistanceSquared(stood, eyes.Position) < GoesOn * GoesOn && Vector3.Dot(looked, eyes.Forward) > LooksElsewhere; left -= Stage.Clock.FrameSeconds) yield return Wait.Frame;
        view.Hide();
        hands.Show(player);
    }

    IEnumerator<Wait> WipeFace((Transform Stands, Animator Body, Face Looks) person)
    {
        person.Body.Set("talk", false);
        person.Body.Play("SnowBallHit");
        yield return Wait.Seconds(WipesFace);
        string line = RLM.Translate("hosed_down");
        Said?.Invoke(line);
        PlayerMessages.Say("hosed_down");
        yield return Wait.For(Talk(person, line));
    }

    IEnumerator<Wait> Talk((Transform Stands, Animator Body, Face Looks) person, string line)
    {
        person.Body.Set("talk", true);
        person.Body.Set("gesture", saidSoFar % Gestures);
        person.Looks.Say(line);
        yield return Wait.Seconds(SecondsOfTalk);
        person.Body.Set("talk", false);
        person.Looks.FallSilent();
    }
}
