namespace Kestrum;

/// <summary>What Benno would do at once, or what he was told to do. One press of his key says yes. Only who has the whole car coming sees that beside it, and holds the key for it.</summary>
public sealed class TwinButton : Component, IEveryFrame
{
    const float Nod = 0.08f, NodSeconds = 0.4f;

    [Handed] readonly GameWorld world = null!;
    [Authored] MyButton btn = null!;
    [Authored] SceneObject atWork = null!;
    [Authored] LocalizedTextPrinter offer = null!, job = null!;
    [Authored] Key key, padKey;

    /// <summary>Whoever keeps it down for longer wants something else.</summary>
    [Authored] float pressSeconds;

    float held;
    (string? Offered, string? Asked, string? Promised, int) shown;

    TwinOffer? Twins => world.assistantAI?.Twins;

    /// <summary>After the usual help, which is silent while he offers something.</summary>
    public override int FrameOrder => 1;

    /// <summary>There is something to read.</summary>
    public bool HasNews => Twins is { } twins && (twins.Offered ?? twins.AtWorkOn) != null;

    /// <summary>Another number whenever there is something else to read.</summary>
    public int News => HashCode.Combine(Twins?.Offered, Twins?.AtWorkOn, Twins?.Promised, world.assistantAI is { HasTea: true });

    protected override void OnStarted() => btn.OverrideMainCallback(Accept);

    public void EveryFrame(float seconds)
    {
        string? promised = Twins?.Promised;
        Show(promised == null ? Twins?.Offered : null, Twins?.AtWorkOn, promised);
        if (!world.OpensScreens)
        {
            held = 0;
            return;
        }
        bool isDown = Stage.Input.IsHeld(key) || Stage.Input.IsHeld(padKey);
        bool isShared = world.assemblingScene?.hints is { HasWholeCar: true };
        if (isShared ? !isDown && held > 0 && held < pressSeconds : isDown && held == 0) Accept();
        held = isDown ? held + Stage.Clock.RealFrameSeconds : 0;
    }

    void Accept()
    {
        if (Twins is not { Offered: not null, Promised: null } twins) return; // nobody says yes to what he cannot read yet
        twins.Accept();
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.click, loop: false);
    }

    void Show(string? offered, string? asked, string? promised)
    {
        if ((offered, asked, promised, RLM.LanguageIndex) == shown) return;
        bool isNew = offered != null && offered != shown.Offered;
        shown = (offered, asked, promised, RLM.LanguageIndex);
        (btn.Object.Active, atWork.Active) = (offered != null, offered == null && (promised ?? asked) != null);
        if (offered != null) offer.TranslatePrintWithReplace("twin_offer", RLM.Translate(offered));
        if ((promised ?? asked) is { } task) job.TranslatePrintWithReplace(task == asked ? "twin_at_work" : "twin_promised", RLM.TranslateName(task));
        if (isNew) btn.Transform.PunchScale(new Vector3(Nod), NodSeconds, swings: 1);
    }
}
