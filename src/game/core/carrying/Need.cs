namespace Kestrum;

/// <summary>What comes before that which a button would do: a text, and perhaps the part that it names at its end. An arrow before it shows the way.</summary>
public readonly record struct Need(string Text, string Part = "", string Arrow = "")
{
    /// <summary>It goes on late.</summary>
    public static readonly Need MoreOfCar = new("msg_assemble_car");

    public string Words => Arrow + (Part == "" ? RLM.Translate(Text) : $"{RLM.Translate(Text)} {RLM.Translate(Part)}");
}
