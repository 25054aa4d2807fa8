namespace Kestrum;

/// <summary>Where a race starts that somebody asked for: the player drives in, and is asked no more questions.</summary>
public sealed class QuestRaceLauncher : Component, ITriggerEnter
{
    const float RestsAfterRefusal = 3;

    /// <summary>Fails when the race is lost.</summary>
    public string questId = "";

    /// <summary>What one sees of the start.</summary>
    public ColoredParticles? visualParticles;

    readonly List<SceneObject> atTheWheel = [];
    bool _started;
    double rests;

    [Handed] readonly GameWorld world = null!;

    public void Show(bool on) => Object.Active = on;

    public void TriggerEnter(Collider other)
    {
        if (!other.IsTrigger && other.Object.GetUpwards<Quorv_CarController>() is { IsPlayers: true } car) JoinRace(car);
    }

    public void JoinRace(Quorv_CarController car)
    {
        if (_started || Stage.Clock.Seconds < rests) return;
        bool runs = false;
        try
        {
            // Told first: the quest then waits for the race to be won.
            _started = true;
            car.StopCompletely();
            car.OtherAddonsManager?.TrailerAttacher?.Detach();
            if (runs = world.raceHost?.TryStart(Object.Name, OnQuestRaceFinished) == true)
            {
                NobodyIsTwice(world.raceHost!);
                world.happenings.Tell(What.RaceEntered, Object.Name);
            }
            else PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_race_not_now", 3, 1));
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
        finally
        {
            if (!runs) (_started, rests) = (false, Stage.Clock.Seconds + RestsAfterRefusal);
        }
    }

    /// <summary>Whoever drives does not stand at the roadside.</summary>
    void NobodyIsTwice(IRaceHost host)
    {
        atTheWheel.AddRange(world.npcs.Where(one => one.IsAlive() && one.Object.Active && host.IsRacer(Object.Name, one.nameId)).Select(static one => one.Object));
        foreach (SceneObject person in atTheWheel) person.Active = false;
    }

    void OnQuestRaceFinished(int place)
    {
        _started = false;
        foreach (SceneObject person in atTheWheel.Where(static person => person.IsAlive())) person.Active = true;
        atTheWheel.Clear();
        if (place == 1) world.happenings.Tell(What.RaceWon, Object.Name);
        else world.questSystem?.FailQuest(questId);
    }
}
