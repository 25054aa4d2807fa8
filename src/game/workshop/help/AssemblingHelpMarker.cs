namespace Kestrum;

/// <summary>Points at one thing and says what to do there. The text is made only when that changes.</summary>
public sealed class AssemblingHelpMarker
{
    string textId = "", nameId = "";
    int language;

    public Transform? worldTransform { get; private set; }
    public string message { get; private set; } = "";
    public EStepHint hint { get; private set; }
    public bool active => hint != EStepHint.None;

    /// <summary>What it lets him find for himself first.</summary>
    public Transform? Hidden { get; set; }

    /// <summary>What a button does for it wherever he stands.</summary>
    public ECommand InHand => hint switch { EStepHint.Drop => ECommand.Drop, EStepHint.Color => ECommand.UseOther, _ => ECommand.None };

    /// <summary>It asks for no more than the button does that glows meanwhile.</summary>
    public bool IsOnButton => textId is "marker_free_hands" or "command_choose_color";

    /// <summary>The same for all parts.</summary>
    public string Kind => textId;

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    /// <summary>The text may name a thing.</summary>
    public void Set(EStepHint step, Transform target, string text, string name = "")
    {
        if (step == hint && target == worldTransform && text == textId && name == nameId && language == RLM.LanguageIndex) return;
        (hint, worldTransform, textId, nameId, language) = (step, target, text, name, RLM.LanguageIndex);
        message = name == "" ? RLM.Translate(text) : RLM.TranslateInsert(text, RLM.Translate(name));
        Version++;
    }

    public void Off()
    {
        if (!active) return;
        (hint, worldTransform) = (EStepHint.None, null);
        Version++;
    }
}
