namespace Kestrum;

/// <summary>How the player walks, looks about and reaches for things, in meters, seconds and degrees.</summary>
public sealed class WalkingConfig : Config
{
    public float moveSpeed, timeToStartRunning;

    /// <summary>He sets his own speeds between these.</summary>
    public float moveSpeedMultiplierMin, moveSpeedMultiplierMax, rotationSpeedMultiplierMin, rotationSpeedMultiplierMax;

    public float CharacterHeight, CharacterHeightCrouch, CrouchMoveSpeedMultiplier, CrouchEnterTime;
    public float LookRotationSensitivityMax, SmoothRotation, TopAngleClamp, BottomAngleClamp;

    /// <summary>How far he sees what a thing is, and how far his hands reach.</summary>
    public float raycastMaxDistance, InteractDistance;

    /// <summary>So near he has to be to feel whether a part is sound.</summary>
    public float FeelDistance;
    public float ThrowPower, ThrowAngle;

    /// <summary>What he can look at, what hides the rest, and where things can land.</summary>
    public LayerMask raycastMask, raycastBlockingMask, propThrowGroundMask;

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        if (CharacterHeightCrouch >= CharacterHeight) complaints.Add("characterHeightCrouch", "crouching must make the player smaller");
    }
}
