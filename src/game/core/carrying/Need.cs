namespace Kestrum;

/// <summary>What comes before that which a button would do: a text, and perhaps the part that it names at its end.</summary>
public readonly record struct Need(string Text, string Part = "")
{
    public string Words => Part == "" ? RLM.Translate(Text) : $"{RLM.Translate(Text)} {RLM.Translate(Part)}";
}
