namespace Kestrum;

/// <summary>What the display for shifting reads from a car.</summary>
public interface IGearShiftTarget
{
    float GetRpm();
    float GetMaxRpm();

    /// <summary>In km/h.</summary>
    float GetSpeed();
    float GetPerfectRPMForNextGear();
    int GetGearsCount();
    int GetGearIndex();

    /// <summary>State 0 is too early, 1 perfect, 2 late; the progress tells how far into it.</summary>
    void GetNextGearProgress(ref float progress, ref int state);
    bool ShiftGearUp();
}

/// <summary>A well-timed shift makes it faster, a bad one slower.</summary>
public interface IDragRaceCar : IGearShiftTarget
{
    Quorv_CarController Car { get; }

    /// <summary>A finger on the nitro, 0 to 1. Keys are heard anyway.</summary>
    float NitroByFinger { set; }

    /// <summary>The revs stood right when the lights went out.</summary>
    bool HasStartedWell { get; }

    void AddBonusPower();
    void SubtractPenaltyPower();
}
