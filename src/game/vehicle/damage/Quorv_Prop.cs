namespace Kestrum;

/// <summary>Something at the roadside that is cleared away a while after it was run over.</summary>
public sealed class Quorv_Prop : Component, IContactBegin, IEveryFrame
{
    const float LastsSeconds = 20;
    const float Hit = 0.5f; // metres per second; what leans on it does not break it

    bool isBroken;
    float timer;

    protected override void OnStarted() => Object.Get<Body>()?.Sleep();

    public void ContactBegin(Contact contact) => isBroken |= contact.OtherBody != null && contact.RelativeVelocity.Length() > Hit;

    public void EveryFrame(float seconds)
    {
        if (isBroken && (timer += seconds) >= LastsSeconds) Object.Active = false;
    }
}
