namespace Kestrum;

/// <summary>A voice without words: whenever the lips open, one of a few syllables is heard. So it speaks every language.</summary>
[Needs<SoundSource>]
public sealed class Murmur : Component
{
    const double ShortestSyllable = 0.11;
    const float Asks = 0.6f; // from here on a question rises
    const int LongWord = 4;

    static readonly char[] marks = ['.', '!', '?', '…', '。', '！', '？'];

    [MainField] public MurmurVoice voice = null!;

    /// <summary>Beside how he speaks otherwise.</summary>
    [NotAuthored] public float Effort { get; set; } = 1;

    string text = "";
    int letter;
    double silentUntil;

    SoundSource Mouth => field ??= Object.Get<SoundSource>()!;

    /// <summary>The lips have got to this letter.</summary>
    public void Follow(string said, int at)
    {
        if (said != text || at < letter) (text, letter) = (said, -1);
        while (letter < at)
            if (Lips.OpensAt(text, ++letter) && Stage.Clock.Seconds >= silentUntil)
                Utter();
    }

    public void Stop()
    {
        Mouth.Stop();
        text = "";
    }

    protected override void OnCreated() => (Mouth.Group, Mouth.Near, Mouth.Far) = (SoundGroup.Voices, 2, 14);

    void Utter()
    {
        int word = letter, begins = text.LastIndexOfAny(marks, letter) + 1, ends = text.IndexOfAny(marks, letter);
        while (word > 0 && char.IsLetterOrDigit(text[word - 1])) word--;
        // The same word always sounds the same.
        uint sum = 0;
        for (int i = word; i <= letter; i++) sum = sum * 31 + char.ToLowerInvariant(text[i]);
        int end = letter;
        while (end < text.Length && char.IsLetterOrDigit(text[end])) end++;
        bool standsOut = letter - word < 2 && end - word >= LongWord;

        float share = (letter - begins) / MathF.Max((ends < 0 ? text.Length : ends) - begins, 1);
        float tone = voice.fall * (0.5f - share) + voice.swing * ((standsOut ? 1 : 0) + (sum % 5 - 2f) * 0.15f);
        if (ends >= 0 && text[ends] is '?' or '？' && share > Asks) tone += 9 * (share - Asks) / (1 - Asks);
        (Mouth.Clip, Mouth.Pitch) = (voice.syllables[sum % voice.syllables.Length], MathF.Pow(2, tone / 12));
        Mouth.Volume = Effort * voice.volume * (standsOut ? 1 : 0.75f) * (1 - 0.25f * share);
        Mouth.Play();
        silentUntil = Stage.Clock.Seconds + ShortestSyllable;
    }
}
