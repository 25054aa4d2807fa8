namespace Kestrum;

/// <summary>The space behind a trunk lid. What is put there rides along.</summary>
public sealed class CarTrunk : Entity
{
    public List<Collider> colliders = [];

    public void SetActiveState(bool state)
    {
        foreach (Collider collider in colliders) collider.Enabled = state;
    }
}
