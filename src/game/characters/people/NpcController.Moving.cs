namespace Kestrum;

public sealed partial class NpcController
{
    /// <summary>What he does when left alone: a parameter of his movements, such as "Sit Bench". None just stands.</summary>
    public string usually = "";

    const float Applauds = 2.6f; // seconds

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

    /// <summary>For whoever has helped him, unless his hands are full.</summary>
    public void Applaud()
    {
        if (!HandsFull && inHand == null && !npcState.Flags.IsInCar) StartRoutine(Clap());
    }

    IEnumerator<Wait> Clap()
    {
        AnimateLooped("Clap");
        yield return Wait.Seconds(Applauds);
        ExitPrevAnimation();
    }

    /// <summary>As light as air: whoever sits, lies or is carried along is in nobody's way.</summary>
    void SetWeightless(bool on) => Object.Get<Collider>()!.IsTrigger = on;
}
