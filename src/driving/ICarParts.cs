namespace Kestrum;

/// <summary>What driving asks of a car that somebody builds. A plain one, such as a rival's, has nothing of the kind: all of it is always there.</summary>
public interface ICarParts
{
    /// <summary>Carries everything one sees.</summary>
    SceneObject VisibleRoot { get; }

    /// <summary>From so far above its place the camera behind it looks for room.</summary>
    float CameraHeight { get; }

    /// <summary>The wheels one sees turn so many times less than the steering; null lets them turn as they do.</summary>
    float? ShownSteering { get; }

    /// <summary>Nobody is thrown off his line for a mistake, beyond what the wall does.</summary>
    bool IsRacing { get; }

    /// <summary>Of what a hit does to its parts and wheels; 1 is all of it. Its sheet metal always shows it.</summary>
    float Suffers { get; }

    /// <summary>One bolt is enough.</summary>
    bool IsHeld(string place);

    /// <summary>A hard hit has loosened its bolts.</summary>
    void ShakeLoose(string place);

    /// <summary>It hangs loose, and the wind or the next bump may take it. Told anew until somebody has heard it.</summary>
    void TellOfLoose(string place);

    /// <summary>Whoever sits inside may not see it.</summary>
    void TellOfBrokenLamp();

    /// <summary>False when nobody reads it now.</summary>
    bool TellOfBentWheel();

    /// <summary>Nothing is where this part belongs.</summary>
    bool IsMissing(string place, out Vector3 where);

    /// <summary>False for what nobody can pick up and fit again.</summary>
    bool TryThrowOff(SceneObject thing, Vector3 velocity);

    /// <summary>False with a flat battery; then whoever drives is told so.</summary>
    bool TryPower();

    /// <summary>False when nobody with a key sits in it.</summary>
    bool TurnKey();
    void SwitchStrobes();
}
