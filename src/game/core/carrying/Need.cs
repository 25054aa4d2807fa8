namespace Kestrum;

/// <summary>What comes before that which a button would do: a text, and perhaps the part that it names at its end, or how much of the car it asks for. An arrow before it shows the way.</summary>
public readonly record struct Need(string Text, string Part = "", float Progress = 0, string Arrow = "")
{
    public string Words => Arrow + (Progress > 0 ? RLM.TranslateInsert(Text, RLM.Percent((int)MathF.Round(Progress * 100))) : Part == "" ? RLM.Translate(Text) : $"{RLM.Translate(Text)} {RLM.Translate(Part)}");
}
