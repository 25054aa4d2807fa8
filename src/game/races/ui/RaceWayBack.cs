namespace Kestrum;

/// <summary>Tells whoever left the road, stands or drives the wrong way, and takes him back to where he was last on it.</summary>
public sealed class RaceWayBack : Component, IEveryFrame
{
    const float UntilSaid = 1.6f, SaidFor = 4; // seconds
    const float Stands = 4, Drives = 15, Hurries = 60; // km/h

    [Handed] readonly IWithRace world = null!;

    /// <summary>The way back by a press.</summary>
    public SceneObject offer = null!;

    /// <summary>What is the matter.</summary>
    public SceneObject note = null!;
    public LocalizedTextPrinter noteText = null!;

    float wrongFor, stoodFor, explainsFor, aloneFor;
    string said = "";
    bool isBack; // and has not driven on yet

    RaceDataContainer? Race => world.race is { IsRunning: true, raceMeta.raceType: not ERaceType.DragRace } race ? race : null;

    public void GoBack()
    {
        if (Race is not { line: { } line } race) return;
        RaceUtils.ReturnToTrack(race, race.playerRaceCar, line);
        wrongFor = stoodFor = explainsFor = 0;
        isBack = true;
    }

    public void EveryFrame(float seconds)
    {
        if (Race is not { } race)
        {
            Show(offer, false);
            Show(note, false);
            wrongFor = stoodFor = aloneFor = 0;
            isBack = false;
            return;
        }
        RacerData data = race.playerRaceCar.RaceData;
        Quorv_CarController car = race.playerRaceCar.quorv;
        // Whoever missed a turn drives away from where he did.
        Vector3 way = data.IsOffCourse ? (data.Projection.position - car.Transform.Position).XZPlaneNormalized() : race.tracker.FindOnWay(data).forward;
        bool isWrong = Vector3.Dot(car.RB.Velocity, way) * 3.6f < -Drives;
        wrongFor = isWrong ? wrongFor + seconds : 0;
        float speed = MathF.Abs(car.speed);
        isBack &= speed < Drives;
        if (speed < Stands && race.tracker.GetTimeElapsed() > SaidFor && (!isBack || car.throttleInput_P > 0.5f)) stoodFor += seconds;
        else if (speed > Drives || stoodFor < UntilSaid) stoodFor = 0; // whoever rocks to and fro to get free still reads the offer
        bool isLost = wrongFor > UntilSaid || data.IsOffCourse && (data.HasCutAcross || speed < Hurries) || car.Transform.Up.Y < 0.6f;
        Show(offer, isLost || stoodFor > UntilSaid);
        explainsFor -= seconds;
        if (AreOthersIn(race)) aloneFor += seconds;
        if (Quorv_InputManager.Instance.WantsBackToRoad)
        {
            // Whoever hit something need not wait until he is offered it.
            if (offer.Active || speed < Drives && !isBack && race.tracker.GetTimeElapsed() > SaidFor) GoBack();
            else explainsFor = SaidFor;
        }
        Say(wrongFor > UntilSaid ? "race_wrong_way" : data is { IsOffCourse: true, HasCutAcross: true } ? "race_off_course" : explainsFor > 0 ? "way_back_for" : aloneFor is > 0 and < SaidFor ? "race_others_in" : "");
    }

    static bool AreOthersIn(RaceDataContainer race)
    {
        foreach (IRaceCar racer in race.participants)
            if (racer != race.playerRaceCar && !racer.RaceData.IsFinished)
                return false;
        return race.participants.Count > 1;
    }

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
