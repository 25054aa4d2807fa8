namespace Kestrum;

/// <summary>What happens to a car that touches something other than the road.</summary>
public sealed partial class Quorv_CarController : IContactBegin, IContactStay, IContactEnd
{
    const float MostHeldBack = 0.2f, Row = 0.5f, NextInRow = 0.25f; // of its speed, seconds, of the impulse
    const float RegainsBalance = 1.2f, Pushes = 25, Upright = 0.5f; // seconds, km/h, of a surface's direction
    const float Gas = 0.3f, Heavy = 300; // kg

    readonly Rebound rebound = new();

    /// <summary>Where his road leads, while somebody knows: after a crash he is turned there.</summary>
    [NotAuthored] public Vector3 wayOn;
    double offBalanceUntil, heldBackUntil, onWallUntil;

    /// <summary>A road that holds it wherever it leads says so in each step: there no bank pulls it aside.</summary>
    public bool IsOnWall { get => Stage.Clock.Seconds < onWallUntil; set => onWallUntil = value ? Stage.Clock.Seconds + Row : 0; }

    /// <summary>After a crash it is turned to where it gets past.</summary>
    public bool IsTurnedAway => rebound.Turns;

    /// <summary>It was put somewhere else.</summary>
    public void ForgetCrash() => rebound.Forget();

    public void ContactBegin(Contact contact)
    {
        if (!didInit) return;
        Feel(contact);
        Quorv_Events.Event_OnQuorvCollision(this, contact);
        Damage?.Hit(contact);
        Particles?.Hit(contact);
        Audio?.Crash(contact.Impulse);
    }

    public void ContactStay(Contact contact)
    {
        if (!didInit) return;
        Feel(contact);
        Quorv_Events.Event_OnQuorvCollision(this, contact);
        Damage?.GoOn(contact);
        Particles?.Rub(contact);
        if (IsShoving(contact)) Audio?.Shove();
    }

    /// <summary>It pushes another car along, ahead or back.</summary>
    internal bool IsShoving(Contact contact) =>
        contact.OtherBody is { Motion: Motion.Dynamic, Mass: >= Heavy } && MathF.Max(throttleInput_P, brakeInput_P * (reversingNow ? 1 : 0)) > Gas && MathF.Abs(Vector3.Dot(contact.Normal, Transform.Forward)) > Upright;

    public void ContactEnd(Contact contact) => Particles?.StopRubbing();

    /// <summary>By something that it breaks or tears out, in newton seconds: one feels it at the wheel, but a lamp does not stop a car.</summary>
    public void BeHeldBack(float impulse)
    {
        Vector3 velocity = RB.Velocity;
        float now = velocity.Length();
        if (now < 0.1f) return;
        // Bollards stand in rows, and ten of them would be a wall.
        if (Stage.Clock.Seconds < heldBackUntil) impulse *= NextInRow;
        heldBackUntil = Stage.Clock.Seconds + Row;
        Vector3 push = -velocity / now * MathF.Min(impulse, RB.Mass * now * MostHeldBack);
        RB.AddForce(push, ForceKind.Impulse);
        Quorv_Events.Event_OnQuorvBraked(this, push);
    }

    void Feel(Contact contact)
    {
        rebound.Feel(this, contact);
        // Nor does a post tip over whoever only pushes against it.
        bool pushes = MathF.Abs(speed) < Pushes && MathF.Abs(contact.Normal.Y) < Upright;
        if (pushes || contact.OtherBody is { } other && (other.Object.Get<Quorv_CarController>() != null || other.Object.Get<ParkedCar>() != null)) offBalanceUntil = Stage.Clock.Seconds + RegainsBalance;
    }
}
