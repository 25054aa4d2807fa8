namespace Kestrum;

/// <summary>Something at the roadside that is cleared away a while after it was run over.</summary>
public sealed class Quorv_Prop : Component, IContactBegin, IEveryFrame
{
    const float LastsSeconds = 20, HeardFrom = 3; // seconds, metres a second

    bool isBroken;
    float timer;

    /// <summary>Of its first blow: what is light is hardly heard by the car.</summary>
    public SoundID? sound;

    protected override void OnStarted() => Object.Get<Body>()?.Sleep();

    /// <summary>The ground it stands on has no body.</summary>
    public void ContactBegin(Contact contact)
    {
        if (contact.OtherBody == null) return;
        if (!isBroken && contact.RelativeVelocity.Length() > HeardFrom) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        isBroken = true;
    }

    public void EveryFrame(float seconds)
    {
        if (isBroken && (timer += seconds) >= LastsSeconds) Object.Active = false;
    }
}
