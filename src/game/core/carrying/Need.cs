namespace Kestrum;

/// <summary>What comes before that which a button would do: a text, and perhaps the part that it names at its end, or how much of the car it asks for.</summary>
public readonly record struct Need(string Text, string Part = "", float Progress = 0)
{
    public string Words => Progress > 0 ? RLM.TranslateInsert(Text, RLM.Percent((int)MathF.Round(Progress * 100))) : Part == "" ? RLM.Translate(Text) : $"{RLM.Translate(Text)} {RLM.Translate(Part)}";
}
