namespace Kestrum;

/// <summary>The torque that one part of the drive hands to the next.</summary>
public sealed class Quorv_Output
{
    /// <summary>In newton metres.</summary>
    public float NM;
}

/// <summary>Which part comes next is written in the car's file.</summary>
public sealed class Quorv_Event_Output : Signal<Quorv_Output>;
