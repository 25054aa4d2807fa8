namespace Kestrum;

/// <summary>Where cars are built, as far as a car and whoever builds it must know it.</summary>
public interface IWorkplace
{
    /// <summary>The lift; none in a room without one.</summary>
    Vector3? CarPlace { get; }

    /// <summary>The lift holds the car above the floor.</summary>
    bool HoldsCarUp { get; }

    /// <summary>There is a lift, and nobody reaches below the car yet.</summary>
    bool IsLiftTooLow { get; }

    /// <summary>From where one works the big door; none without one.</summary>
    Vector3? DoorPlace { get; }
    void MoveDoor(bool open);

    /// <summary>What comes next: whoever almost points at it means nothing else.</summary>
    Transform? Next { get; }

    /// <summary>He reads it, over the thing itself or at the border on its side.</summary>
    bool SaysWhatIsNext { get; }

    /// <summary>Getting in is what comes next.</summary>
    bool LeadsToSeat { get; }

    /// <summary>He reads that a part wants to be tightened or picked up.</summary>
    bool LeadsToPart { get; }

    /// <summary>A machine stands over its engine.</summary>
    bool BlocksHood(CarView car);

    /// <summary>The corners of a way past all machines; none when there is no such way.</summary>
    void FindWay(Vector3 from, Vector3 to, List<Vector3> corners);

    /// <summary>It stands on the floor afterwards, unless somebody is below it.</summary>
    IEnumerator<Wait> BringCarDown();

    /// <summary>Somebody got in, and may want to drive off.</summary>
    void MakeWayFor(CarView car);

    /// <summary>He brought a wheel to the car that nobody has balanced.</summary>
    void ShowWhereToBalance();
}
