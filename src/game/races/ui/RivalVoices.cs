namespace Kestrum;

/// <summary>What the others call across when somebody passes somebody.</summary>
public sealed class RivalVoices : Component, IEveryFrame
{
    const float Quiet = 9; // seconds between two of them
    const float OverEngines = 2.2f;

    public SceneObject bubble = null!;
    public Image face = null!;
    public Label speaker = null!, words = null!;
    public float shownFor = 3.6f;

    /// <summary>From the seat the dashboard lies where the others drive for who looks from outside, and the mirror hangs above it.</summary>
    [Authored] Vector2 lowerFromSeat;

    /// <summary>There his place stands in large words, and people clap below it.</summary>
    [Authored] Vector2 lowerAtFinish;

    readonly Lips lips = new();

    [Handed] readonly GameWorld world = null!;

    Murmur? mouth;
    RaceDataContainer? race;
    Routine? speaking;
    Face? greeting;
    double next;
    int place;
    bool hasArrived;
    Vector2 lowered;

    public void Listen(RaceDataContainer heard)
    {
        (race, hasArrived) = (heard, false);
        world.rivalLines.BeginRace();
        bubble.Active = false;
        heard.playerRaceCar.RaceData.OnPlaceChanged += OnPlaceChanged;
    }

    /// <summary>Whoever has invited speaks before the start, and looks at the player.</summary>
    public void Greet()
    {
        RaceCarAiView? host = race!.raceView!.aiCars.LastOrDefault();
        Say(host, "start");
        greeting = host?.Object.GetInTree<Face>();
        greeting?.watches = Stage.Drawing.Camera?.Transform;
    }

    /// <summary>When the player has arrived.</summary>
    public void SayGoodbye()
    {
        race!.playerRaceCar.RaceData.OnPlaceChanged -= OnPlaceChanged;
        (next, hasArrived) = (0, true);
        bool hasWon = race.PlayerPlace == 1;
        Say(race.participants.OfType<RaceCarAiView>().FirstOrDefault(), hasWon ? "loses" : "wins");
    }

    /// <summary>Whoever skips the flight wants to see the lights.</summary>
    public void BeQuiet()
    {
        bubble.Active = false;
        greeting?.watches = null;
    }

    public void EveryFrame(float seconds)
    {
        lips.Advance(seconds);
        if (lips.IsSpeaking) mouth?.Follow(lips.Text, lips.Letter);
        Vector2 by = hasArrived ? lowerAtFinish : SeatDisplay.IsFromSeat(world) && Stage.Input.Device != InputDevice.Touch ? lowerFromSeat : default;
        if (by == lowered) return;
        bubble.Get<Rect>()!.Position += by - lowered;
        lowered = by;
    }

    void OnPlaceChanged()
    {
        int now = race!.PlayerPlace, before = place;
        place = now;
        if (before == 0 || race.tracker.GetTimeElapsed() < Quiet) return;
        bool hasPassed = now < before;
        // He who was beside him a moment ago.
        int his = hasPassed ? now + 1 : now - 1;
        if (his >= 1 && his <= race.participants.Count) Say(race.participants[his - 1] as RaceCarAiView, hasPassed ? "passed" : "passes");
    }

    void Say(RaceCarAiView? who, string moment)
    {
        if (who?.Rival is not { } rival || Stage.Clock.Seconds < next) return;
        // In a close race the same two pass each other every few seconds.
        if (world.rivalLines.Take(rival.uid, moment) is not { } line) return;
        next = Stage.Clock.Seconds + Quiet;
        (face.Sprite, speaker.Text, words.Text) = (rival.avatar, RLM.Translate(rival.name), line);
        bubble.Active = true;
        if (rival.voice is { } voice) SpeakAs(voice);
        speaking?.Stop();
        speaking = StartRoutine(HideLater());
    }

    void SpeakAs(MurmurVoice voice)
    {
        if (mouth == null)
        {
            Object.GetOrAdd<SoundSource>().InWorld = 0; // over the radio
            mouth = Object.GetOrAdd<Murmur>();
            mouth.Effort = OverEngines;
        }
        (mouth.voice, lips.Pace) = (voice, voice.pace);
        lips.Say(words.Text);
    }

    IEnumerator<Wait> HideLater()
    {
        yield return Wait.Seconds(shownFor);
        bubble.Active = false;
    }
}
