namespace Kestrum.Platform;

/// <summary>
/// Most things lie still most of the time. The simulation passes over them until something stirs them: a push that wakes
/// them in the engine, or a hand that moves them or what carries them.
/// </summary>
public sealed partial class Body
{
    internal bool IsStirred;

    /// <summary>Those that came first go first, so that the same inputs give the same way.</summary>
    internal int Order;

    /// <summary>Whether nothing would change if it were passed over.</summary>
    internal bool CanRest
    {
        get
        {
            if (engine!.IsActive) return false;
            // The engine leaves a sleeper its last speed, but one that follows its transform would stop short.
            if (Motion != Motion.Dynamic) return engine.Velocity == default && engine.AngularVelocity == default && EnginePose.IsNear(StandsAt);
            // Only a transform that somebody has read tells when it moves.
            return last == beforeLast && last == shown && StandsAt.IsNear(last);
        }
    }

    void Stir() => Stage.Physics.Stir(this);
}
