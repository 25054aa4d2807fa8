namespace Kestrum;

/// <summary>How a plate is written: letter by letter on wheels, or simply typed. Letters can be left out, but never all of them.</summary>
public sealed class PlateWriting(List<CharData> sections)
{
    /// <summary>In the order of the wheels. Other letters are typed.</summary>
    public const string Signs = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ- ";

    /// <summary>The first letter that is typed replaces all that stood there, as in any text field.</summary>
    bool isFresh = true;

    /// <summary>The section he writes at. After the last letter it may be an empty one.</summary>
    public int CurrentIndex { get; private set; }
    public bool CanAdd => EnabledCount < sections.Count;
    public bool CanRemove => EnabledCount > 1 && sections[CurrentIndex].enabled;
    public string Text => string.Concat(sections.Where(section => section.enabled).Select(section => section.character));

    int EnabledCount
    {
        get
        {
            int count = 0;
            foreach (CharData section in sections)
                if (section.enabled)
                    count++;
            return count;
        }
    }

    /// <summary>What comes so many places further on its wheel.</summary>
    public char SignAt(int by)
    {
        int at = Signs.IndexOf(sections[CurrentIndex].character);
        return Signs[((at < 0 ? Signs.Length - 1 : at) + by % Signs.Length + Signs.Length) % Signs.Length];
    }

    public void Turn(int by)
    {
        isFresh = false;
        Set(CurrentIndex, SignAt(by));
    }

    /// <summary>Urdu begins on the right.</summary>
    public bool RunsLeft => Text.Any(static letter => letter is >= '\u0590' and <= '\u08ff');

    public void NextSection() => Go(1);
    public void PrevSection() => Go(-1);

    public void GoTo(int section)
    {
        if (!sections[section].enabled) return;
        (CurrentIndex, isFresh) = (section, false);
    }

    public void RemoveSection()
    {
        if (!CanRemove) return;
        sections[CurrentIndex] = sections[CurrentIndex] with { enabled = false };
        NextSection();
    }

    /// <summary>The first one that was left out comes back.</summary>
    public void AddSection()
    {
        int free = sections.FindIndex(section => !section.enabled);
        if (free < 0) return;
        sections[free] = sections[free] with { enabled = true };
        (CurrentIndex, isFresh) = (free, false);
    }

    /// <summary>False for what no plate can show.</summary>
    public bool Type(char letter)
    {
        string spelled = letter == ' ' ? " " : RaisedLetters.Spell($"{letter}");
        if (spelled == "") return false;
        if (isFresh) Clear();
        foreach (char sign in spelled)
        {
            Set(CurrentIndex, sign);
            if (CurrentIndex + 1 < sections.Count) CurrentIndex++;
        }
        return true;
    }

    /// <summary>Takes back what was typed last.</summary>
    public void Erase()
    {
        if (!sections[CurrentIndex].enabled && CurrentIndex > 0) CurrentIndex--;
        if (EnabledCount > 1) sections[CurrentIndex] = sections[CurrentIndex] with { enabled = false };
        else isFresh = true;
    }

    public void Write(string text)
    {
        (CurrentIndex, isFresh) = (0, true);
        foreach (char letter in text.Take(sections.Count)) Type(letter);
    }

    void Clear()
    {
        for (int i = 0; i < sections.Count; i++) sections[i] = sections[i] with { enabled = false };
        (CurrentIndex, isFresh) = (0, false);
    }

    void Set(int section, char letter) => sections[section] = new CharData(true, letter);

    void Go(int way)
    {
        isFresh = false;
        for (int i = 1; i <= sections.Count; i++)
        {
            int next = (CurrentIndex + way * i + sections.Count * 2) % sections.Count;
            if (!sections[next].enabled) continue;
            CurrentIndex = next;
            return;
        }
    }
}
