namespace Kestrum;

/// <summary>The last race of all is won: the player's car stands at the line with the town round it, and whoever has a word for him says it.</summary>
public sealed class WholeTown : Component
{
    const float Past = 4.5f, Above = 3; // metres: the line's gate stands behind the car; from where one looks for the ground
    const float UntilSkipped = 1.5f, BetweenHands = 0.07f, UntilConfetti = 2, Remembered = 1.5f; // seconds

    static readonly HitFilter ground = new(LayerMask.Walkable, WithTriggers: false);

    public VirtualCamera camera = null!;
    public List<CameraShot> shots = [];

    /// <summary>Of whoever speaks, as seen from where he stands.</summary>
    public CameraShot closeUp = null!;
    public RaceMoment letters = null!;
    public CareerDialogueUI talk = null!;
    public SceneObject guests = null!;

    /// <summary>By the names under which they speak.</summary>
    public Dictionary<string, SceneObject> speakers = [];

    readonly List<Animator> hands = [];
    float untilHands, untilConfetti;
    int clapping;

    public async Task Celebrate(RaceDataContainer race, Particles confetti, LevelDialogueData? words, CancellationToken token)
    {
        Gather(race);
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.applause, loop: false);
        letters.Show(RLM.Translate("race_career_won"), RLM.Translate("race_career_won_below"), shots.Sum(static shot => shot.seconds));
        float seen = 0;
        foreach (CameraShot shot in shots)
            for (float time = 0; time < shot.seconds && !(seen > UntilSkipped && RaceMoment.IsSkipped); time += Stage.Clock.FrameSeconds)
            {
                shot.Show(camera, Transform, time);
                seen += Stage.Clock.FrameSeconds;
                await Celebrate(confetti, token);
            }
        letters.Object.Active = false;
        if (words != null) await Listen(words, confetti, token);
        // A picture to remember; and who has pressed once too often has not pressed past what comes next.
        for (float time = 0; time < Remembered; time += Stage.Clock.FrameSeconds)
        {
            shots[0].Show(camera, Transform, shots[0].seconds);
            await Celebrate(confetti, token);
        }
    }

    /// <summary>The others have got out of their cars.</summary>
    void Gather(RaceDataContainer race)
    {
        DrivingLine line = race.line!;
        Vector3 forward = line.Forward(line.Length - 0.01f);
        Quorv_CarController car = race.playerRaceCar.quorv;
        foreach (RaceCarAiView rival in race.raceView!.aiCars) rival.Object.Active = false;
        Transform.SetPose(OnGround(line.Place(line.Length - 0.01f, 0) + Past * forward, car), forward.LookRotation());
        foreach (SceneObject guest in guests.Children) guest.Transform.Position = OnGround(guest.Transform.Position, car);
        guests.GetInTree(hands);
        car.Object.Get<Quorv_AI>()?.Enabled = false;
        car.Inputs!.OverrideInputs(new Quorv_Inputs { handbrakeInput = 1 });
        Quorv.PutDown(car, Transform.Position, Transform.Rotation);
    }

    static Vector3 OnGround(Vector3 place, Quorv_CarController car) =>
        Stage.Current.Physics.Ray(place + Above * Vector3.UnitY, -Vector3.UnitY, 2 * Above, ground with { Except = car.Object }, out Hit hit) ? hit.Point : place;

    async Task Listen(LevelDialogueData words, Particles confetti, CancellationToken token)
    {
        talk.ShowDialogue(words, onCompleted: null);
        (string? said, SceneObject? speaker, float time) = (null, null, 0f);
        while (talk.IsTalking)
        {
            if (talk.Line != said)
            {
                SceneObject? before = speaker;
                said = talk.Line;
                speaker = speakers.GetValueOrDefault(words.characterDialogues.Find(one => one.lines.Contains(said))!.characterName);
                if (speaker != before) time = 0;
                before?.Get<Animator>()!.Set("Clap", true);
                speaker?.Get<Animator>()!.Set("Clap", false);
                speaker?.Get<Face>()!.Say(RLM.Translate(said));
                talk.IsFaceShown = speaker != null;
            }
            if (speaker != null) closeUp.Show(camera, speaker.Transform, time += Stage.Clock.FrameSeconds);
            await Celebrate(confetti, token);
        }
    }

    async Task Celebrate(Particles confetti, CancellationToken token)
    {
        // One after the other, or they would clap in step.
        if ((untilHands -= Stage.Clock.FrameSeconds) <= 0 && clapping < hands.Count)
        {
            hands[clapping++].Set("Clap", true);
            untilHands = BetweenHands;
        }
        if ((untilConfetti -= Stage.Clock.FrameSeconds) <= 0)
        {
            confetti.Play();
            untilConfetti = UntilConfetti;
        }
        await Stage.Tasks.NextFrame(token);
    }
}
