namespace Kestrum;

/// <summary>Around a thing in pieces: whoever comes near begins to put it together.</summary>
public sealed class PropViewTrigger : Component, ITriggerEnter
{
    public void TriggerEnter(Collider other) => other.Object.Get<PlayerController>()?.TryInteractProp(Object.GetUpwards<AssembledProp>()!);
}
