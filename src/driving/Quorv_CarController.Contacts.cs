namespace Kestrum;

/// <summary>What happens to a car that touches something other than the road.</summary>
public sealed partial class Quorv_CarController : IContactBegin, IContactStay, IContactEnd
{
    const float RegainsBalance = 1.2f, Pushes = 25, Upright = 0.5f; // seconds, km/h, of a surface's direction

    readonly Rebound rebound = new();
    double offBalanceUntil;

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
    }

    public void ContactEnd(Contact contact) => Particles?.StopRubbing();

    void Feel(Contact contact)
    {
        rebound.Feel(this, contact);
        // Nor does a post tip over whoever only pushes against it.
        bool pushes = MathF.Abs(speed) < Pushes && MathF.Abs(contact.Normal.Y) < Upright;
        if (pushes || contact.OtherBody is { } other && (other.Object.Get<Quorv_CarController>() != null || other.Object.Get<ParkedCar>() != null)) offBalanceUntil = Stage.Clock.Seconds + RegainsBalance;
    }
}
