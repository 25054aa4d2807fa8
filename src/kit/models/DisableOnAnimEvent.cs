namespace Kestrum;

/// <summary>Puts something away at a moment of a movement, such as a sign once its bearer has waved.</summary>
[Needs<Animator>]
public sealed class DisableOnAnimEvent : Component
{
    [Authored] SceneObject target = null!;

    /// <summary>As the movement calls the moment.</summary>
    [Authored] string moment = "";

    public void AnimEventClose() => target.Active = false;

    protected override void OnEnabled() => Object.Get<Animator>()!.Happened += Hear;
    protected override void OnDisabled() => Object.Get<Animator>()?.Happened -= Hear;

    void Hear(string happened)
    {
        if (happened == moment) AnimEventClose();
    }
}
