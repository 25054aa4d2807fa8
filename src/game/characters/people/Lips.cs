namespace Kestrum;

/// <summary>A mouth between two moments: how far open, drawn wide, pushed forwards, and with the lower lip below the teeth; 0 to 1.</summary>
public readonly record struct MouthShape(float Open, float Wide, float Pout, float Bite)
{
    public static MouthShape Closed => default;

    public MouthShape Towards(MouthShape other, float share) =>
        new(float.Lerp(Open, other.Open, share), float.Lerp(Wide, other.Wide, share), float.Lerp(Pout, other.Pout, share), float.Lerp(Bite, other.Bite, share));
}

/// <summary>Forms a text with the mouth, letter by letter.</summary>
public sealed class Lips
{
    public const float LettersPerSecond = 13;
    const float ShapesPerSecond = 17;

    static readonly MouthShape
        ah = new(1, 0.1f, 0, 0),
        ee = new(0.45f, 1, 0, 0),
        oh = new(0.55f, 0, 1, 0),
        fff = new(0.12f, 0.2f, 0, 1),
        sss = new(0.2f, 0.6f, 0, 0.2f),
        other = new(0.35f, 0.1f, 0.1f, 0);

    // Between two sentences one breathes.
    const float Breath = 0.35f, Comma = 0.15f;

    string text = "";
    float letter;

    /// <summary>1 is as fast as most people talk.</summary>
    public float Pace = 1;

    public string Text => text;
    public int Letter => (int)letter;

    public MouthShape Shape { get; private set; }
    public bool IsSpeaking => letter < text.Length;

    public void Say(string text) => (this.text, letter) = (text, 0);
    public void Stop() => letter = text.Length;

    public void Advance(float seconds)
    {
        MouthShape wanted = IsSpeaking ? ShapeOf(text[(int)letter]) : MouthShape.Closed;
        Shape = Shape.Towards(wanted, 1 - MathF.Exp(-ShapesPerSecond * seconds));
        if (!IsSpeaking) return;
        float wait = text[(int)letter] switch { '.' or '!' or '?' or '…' => Breath, ',' or ';' or ':' => Comma, _ => 0 };
        letter += seconds / (1 / (LettersPerSecond * Pace) + wait);
    }

    /// <summary>A syllable begins here.</summary>
    public static bool OpensAt(string text, int letter) => IsOpen(text[letter]) && (letter == 0 || text[letter] > 'ӿ' || !IsOpen(text[letter - 1]));

    static bool IsOpen(char letter)
    {
        MouthShape shape = ShapeOf(letter);
        return shape == ah || shape == ee || shape == oh;
    }

    // Letters that nobody thought of here still move the lips: any of the shapes will do.
    static MouthShape ShapeOf(char letter) => char.ToLowerInvariant(letter) switch
    {
        'a' or 'à' or 'á' or 'â' or 'ã' or 'ä' or 'å' or 'а' or 'я' => ah,
        'e' or 'i' or 'y' or 'é' or 'è' or 'ê' or 'í' or 'е' or 'и' or 'э' or 'ы' => ee,
        'o' or 'u' or 'w' or 'q' or 'ó' or 'ô' or 'ö' or 'ú' or 'ü' or 'о' or 'у' or 'ю' => oh,
        'f' or 'v' or 'ф' or 'в' => fff,
        's' or 'z' or 'c' or 'x' or 't' or 'd' or 'с' or 'з' or 'т' or 'д' => sss,
        'b' or 'm' or 'p' or 'б' or 'м' or 'п' or ' ' or '.' or ',' or '?' => MouthShape.Closed,
        > 'ӿ' and var sign => (sign % 4) switch { 0 => ah, 1 => ee, 2 => oh, _ => MouthShape.Closed },
        _ => other,
    };
}
