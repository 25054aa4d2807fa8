namespace Kestrum;

/// <summary>What happens to a car that touches something other than the road.</summary>
public sealed partial class Quorv_CarController : IContactBegin, IContactStay, IContactEnd
{
    public void ContactBegin(Contact contact)
    {
        if (!didInit) return;
        Quorv_Events.Event_OnQuorvCollision(this, contact);
        Damage?.Hit(contact);
        Particles?.Hit(contact);
        Audio?.Crash(contact.Impulse);
    }

    public void ContactStay(Contact contact)
    {
        if (!didInit) return;
        Quorv_Events.Event_OnQuorvCollision(this, contact);
        Damage?.GoOn(contact);
        Particles?.Rub(contact);
    }

    public void ContactEnd(Contact contact) => Particles?.StopRubbing();
}
