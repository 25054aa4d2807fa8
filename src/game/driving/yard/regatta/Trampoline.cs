namespace Kestrum;

/// <summary>Throws cars the way it faces.</summary>
public sealed class Trampoline : Component, ITriggerEnter
{
    /// <summary>In meters a second.</summary>
    public float jumpVelocity = 8;
    public TrampolineAnimation trampolineAnimation = null!;
    public SoundID trampolineSound = null!;

    /// <summary>Shows the whole jump.</summary>
    public MiniGamesCamera? view;

    public void TriggerEnter(Collider other)
    {
        if (other.Object.GetUpwards<IMiniGamePlayer>() is not { HasAuthority: true } player || !player.TryPushTrampoline(jumpVelocity, Transform.Forward)) return;
        trampolineAnimation.AnimateTrampoline();
        view?.FallBack();
        SoundManager.Inst?.PlayAt(trampolineSound, Transform.Position);
    }
}
