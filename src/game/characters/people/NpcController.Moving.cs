namespace Kestrum;

public sealed partial class NpcController
{
    /// <summary>What he does when left alone: a parameter of his movements, such as "Sit Bench". None just stands.</summary>
    public string usually = "";

    string _prevAnimState = "";

    /// <summary>Once.</summary>
    public void Animate(string emote) => Moves.Trigger(emote);

    /// <summary>Until something else is asked of him.</summary>
    public void AnimateLooped(string emote)
    {
        if (_prevAnimState != "") Moves.Set(_prevAnimState, false);
        _prevAnimState = emote;
        if (emote != "") Moves.Set(emote, true);
    }

    public void ExitPrevAnimation() => AnimateLooped(usually);

    /// <summary>As light as air: whoever sits, lies or is carried along is in nobody's way.</summary>
    void SetWeightless(bool on) => Object.Get<Collider>()!.IsTrigger = on;
}
