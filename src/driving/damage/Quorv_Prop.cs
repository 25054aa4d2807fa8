namespace Kestrum;

/// <summary>Something at the roadside that is cleared away a while after it was run over.</summary>
public sealed class Quorv_Prop : Component, IContactBegin, IEveryFrame
{
    const float LastsSeconds = 20;

    bool isBroken;
    float timer;

    protected override void OnStarted() => Object.Get<Body>()?.Sleep();

    /// <summary>The ground it stands on has no body.</summary>
    public void ContactBegin(Contact contact) => isBroken |= contact.OtherBody != null;

    public void EveryFrame(float seconds)
    {
        if (isBroken && (timer += seconds) >= LastsSeconds) Object.Active = false;
    }
}
