namespace Kestrum;

/// <summary>Tells whoever left the road, stands or drives the wrong way, and takes him back to where he was last on it.</summary>
public sealed class RaceWayBack : Component, IEveryFrame
{
    const float UntilSaid = 1.6f, UntilTurned = 0.8f, SaidFor = 4, Bumps = 1, Cuts = 0.4f; // seconds
    const float Stands = 4, Drives = 15, GetsOn = 40; // km/h
    const float Hangs = 3, Leaves = 6; // seconds, metres
    const float SeesLine = 200, Far = 30; // metres
    const float Closes = 0.12f, Opens = 0.3f; // seconds, as an eye does

    [Handed] readonly IWithRace world = null!;

    /// <summary>The way back by a press.</summary>
    public SceneObject offer = null!;

    /// <summary>What is the matter.</summary>
    public SceneObject note = null!;
    public LocalizedTextPrinter noteText = null!;

    /// <summary>Over all of the picture, while the car is carried.</summary>
    public CanvasGroup darkness = null!;

    float farOffFor, stoodFor, hungFor, explainsFor, ploughsFor, aloneFor, cutFor, blinks;
    Vector3 hangsAt;
    string said = "", explained = "";
    bool isPut = true; // on the road, and has not driven on yet

    RaceDataContainer? Race => world.race is { IsRunning: true, raceMeta.raceType: not ERaceType.DragRace } race ? race : null;

    public void GoBack()
    {
        if (blinks == 0) blinks = float.Epsilon;
    }

    public void EveryFrame(float seconds)
    {
        if (Race is not { } race)
        {
            Show(offer, false);
            Show(note, false);
            farOffFor = stoodFor = hungFor = ploughsFor = aloneFor = cutFor = blinks = 0;
            ShowDarkness(0);
            isPut = true;
            return;
        }
        Blink(race, seconds);
        RacerData data = race.playerRaceCar.RaceData;
        Quorv_CarController car = race.playerRaceCar.quorv;
        float speed = MathF.Abs(car.speed), gains = Vector3.Dot(car.RB.Velocity, race.tracker.FindOnWay(data).forward) * 3.6f;
        farOffFor = race.tracker.IsFarOff(data) ? farOffFor + seconds : 0;
        isPut &= speed < Drives || blinks > 0;
        if (speed < Stands && race.tracker.GetTimeElapsed() > SaidFor && (!isPut || car.throttleInput_P > 0.5f)) stoodFor += seconds;
        else if (speed > Drives || stoodFor < UntilSaid) stoodFor = 0; // whoever rocks to and fro to get free still reads the offer
        // To and fro between walls he moves, too.
        hungFor = isPut ? 0 : hungFor + seconds;
        if (Vector3.Distance(data.Head, hangsAt) > Leaves) (hangsAt, hungFor) = (data.Head, 0);
        bool isTipped = car.Transform.Up.Y < 0.6f;
        bool isTurned = race.LooksBackFor > UntilTurned;
        Show(offer, data.IsOffCourse || isTipped || isTurned || farOffFor > (offer.Active ? 0 : UntilSaid) || stoodFor > UntilSaid || hungFor > Hangs);
        explainsFor -= seconds;
        // A short cut ends where it began. Beside the road he may still be on his way back there, so nobody scolds him yet.
        cutFor = data is { IsOffCourse: true, HasCutAcross: true } && race.tracker.BesideRoad(data) == 0 ? cutFor + seconds : 0;
        if (cutFor > Cuts) GoBack();
        // Who stands there waits for something.
        if (IsWaitedFor(race)) aloneFor = speed < Stands ? seconds : aloneFor + seconds;
        if (race.AsksForWayBack)
        {
            race.AsksForWayBack = false;
            GoBack();
        }
        if (Quorv_InputManager.Instance.WantsBackToRoad)
        {
            // Only a slip of the finger takes somebody out of a race who gets on well.
            bool getsOn = gains > GetsOn && !isTipped && race.tracker.IsOnRoad(data) || race.tracker.GetTimeElapsed() < SaidFor;
            if (offer.Active || !getsOn) GoBack();
            else Explain("way_back_for");
        }
        if (car is { nosInput_P: > 0.5f, OtherAddonsManager.Nos: not { isInstalled: true } }) Explain("nitro_no_bottle");
        ploughsFor = race.Ploughs ? Bumps : ploughsFor > 0 && race.tracker.BesideRoad(data) > 0 ? ploughsFor - seconds : 0;
        Say(isTurned ? "race_wrong_way" : explainsFor > 0 ? explained : ploughsFor > 0 ? "race_soft_ground" : aloneFor is > 0 and < SaidFor ? "race_others_in" : "");
    }

    void Blink(RaceDataContainer race, float seconds)
    {
        if (blinks == 0) return;
        float before = blinks;
        blinks += seconds;
        if (before < Closes && blinks >= Closes)
        {
            bool hasCutAcross = race.playerRaceCar.RaceData.HasCutAcross, wasBeside = race.tracker.BesideRoad(race.playerRaceCar.RaceData) > 0;
            Vector3 was = race.playerRaceCar.position;
            RaceUtils.ReturnToTrack(race, race.playerRaceCar, race.line!);
            // The eye opens behind the car, and not where it was stuck.
            if (Quorv_SceneManager.Instance.activePlayerCamera is { } view && view.IsAlive()) view.SetTarget(race.playerRaceCar.quorv);
            farOffFor = stoodFor = hungFor = explainsFor = 0;
            if (hasCutAcross) Explain("race_off_course");
            else if (wasBeside && Vector3.Distance(was, race.playerRaceCar.position) > Far) Explain("race_way_back");
            isPut = true;
        }
        if (blinks > Closes + Opens) blinks = 0;
        ShowDarkness(blinks < Closes ? blinks / Closes : 1 - (blinks - Closes) / Opens);
    }

    void ShowDarkness(float share)
    {
        Show(darkness.Object, share > 0);
        darkness.Alpha = share;
    }

    /// <summary>All others are in. Against the clock nobody waits for them, and whoever sees the line needs no word.</summary>
    static bool IsWaitedFor(RaceDataContainer race)
    {
        if (race.raceMeta.raceType == ERaceType.TimeRace || (race.tracker.TotalLapsCount - race.playerRaceCar.RaceData.Way) * race.tracker.TrackLength < SeesLine) return false;
        foreach (IRaceCar racer in race.participants)
            if (racer != race.playerRaceCar && !racer.RaceData.IsFinished)
                return false;
        return race.participants.Count > 1;
    }

    void Explain(string text) => (explained, explainsFor) = (text, SaidFor);

    void Say(string text)
    {
        if (text == said) return;
        said = text;
        Show(note, text != "");
        if (text != "") noteText.TranslatePrintNow(text);
    }

    static void Show(SceneObject thing, bool on)
    {
        if (thing.Active != on) thing.Active = on;
    }
}
