namespace Kestrum;

public enum DetachablePartType { Hood, Trunk, Door, Bumper_F, Bumper_R, Other }

/// <summary>How much a part of a car stands, and what becomes of it then.</summary>
[Authored]
public sealed class DetachablePartConfig
{
    [KeyField] public string place = "";
    public DetachablePartType partType = DetachablePartType.Other;
    public float strength = 100;

    /// <summary>Hangs loose from here on, and falls off at the other point if it can.</summary>
    public float loosePoint = 50, detachPoint;
    public bool isDetachable = true;

    /// <summary>Lies on the road for so long, unless the player can pick it up.</summary>
    public float deactiveAfterSeconds = 5;

    /// <summary>In the space of the part, for each metre a second that the car drives: air gets below a hood.</summary>
    public Vector3 addTorqueAfterLoose;

    /// <summary>Degrees that it hangs down, if it has no hinge to open at.</summary>
    public float sags;
}
