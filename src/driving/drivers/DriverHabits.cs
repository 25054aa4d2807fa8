namespace Kestrum;

/// <summary>How somebody drives. Names of people belong to the game; this is what one notices behind them on the road.</summary>
public sealed class DriverHabits : Asset
{
    /// <summary>Of the speed that the tyres would hold in a bend.</summary>
    public float daring = 0.95f;

    /// <summary>Of firm braking: whoever brakes harder does so later. The car can do a little more than 1.</summary>
    public float braking = 0.8f;

    /// <summary>Metres that he leaves between his car and another beside it.</summary>
    public float distance = 0.7f;

    /// <summary>How much faster than the car ahead he wants to be before he pulls out, in km/h.</summary>
    public float patience = 4;

    /// <summary>Metres beside the line where he likes to drive while no corner is near, right of it above 0.</summary>
    public float side;

    /// <summary>How many small mistakes he makes in a minute: a bend entered too fast, a gear held too long. With somebody in his mirror they are more.</summary>
    public float mistakes = 1;

    /// <summary>Signals before he pulls out.</summary>
    public bool signals;

    /// <summary>Puts his car in the way of whoever comes up behind.</summary>
    public bool defends;
}
