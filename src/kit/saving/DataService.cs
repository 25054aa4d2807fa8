using System.Collections.Concurrent;
using Newtonsoft.Json;

namespace Kestrum;

/// <summary>Holds everything the game remembers, one record of each type, and keeps each in a file of its own.</summary>
public sealed class DataService(SaveFolder folder)
{
    const string Ending = ".json";

    readonly Dictionary<Type, object> records = new(13);
    readonly ConcurrentDictionary<Type, string> onDisk = new();
    Task writing = Task.CompletedTask;

    /// <summary>For records that follow what happens in the scene: now they must be up to date.</summary>
    public event Action? Saving;

    /// <summary>Brings what went wrong, if anything did. What was not written stays in memory, and the next save tries again.</summary>
    public event Action<Exception?>? SaveEnded;

    /// <summary>A file could not be understood and was put aside. True when the save before it counts instead; otherwise what cannot be read begins anew.</summary>
    public event Action<bool>? Damaged;

    public SaveFolder Folder => folder;

    /// <summary>The records themselves, by type.</summary>
    public Dictionary<Type, object> GetAllData => records;

    public T? GetData<T>() where T : class => records.GetValueOrDefault(typeof(T)) as T;
    public void PushData<T>(T record) where T : class => records[typeof(T)] = record;
    public void PushData(object record, Type type) => records[type] = record;

    /// <summary>For a record that is read when it is first asked for.</summary>
    public T GetOrLoad<T>() where T : class, new() => GetOrLoad(static () => new T());

    /// <summary>New players get the one that is made here.</summary>
    public T GetOrLoad<T>(Func<T> make) where T : class
    {
        if (GetData<T>() == null && !TryLoad<T>()) PushData(make());
        return GetData<T>()!;
    }

    /// <summary>
    /// False when there is none, or none that can be understood. What another program keeps to itself may be all that the
    /// player has: then it throws, and nothing may begin anew.
    /// </summary>
    public bool TryLoad<T>() where T : class
    {
        string file = FileOf(typeof(T));
        if (!folder.Exists(file) && FindJsonFileForType<T>(folder) is { } renamed) file = renamed;
        string? newest = folder.Read(file);
        if (TryRead<T>(file, newest))
        {
            onDisk[typeof(T)] = newest!; // or the next save would write it again, over the one before
            return true;
        }
        string? older = folder.ReadSpare(file);
        if (newest == null && older == null)
        {
            Log.Info($"[IDataSaver] Path Does not exist: {file}");
            return false;
        }

        bool hasOlder = TryRead<T>(file, older);
        PutAside(file, folder.PutAside);
        if (!hasOlder) PutAside(file, folder.PutSpareAside);
        Log.Error($"[IDataSaver] {file} is damaged; {(hasOlder ? "the save before it counts" : "what cannot be read begins anew")}");
        Damaged?.Invoke(hasOlder);
        return hasOlder || TryRead<T>(file, newest, asFarAsItGoes: true) || TryRead<T>(file, older, asFarAsItGoes: true);
    }

    /// <summary>A file that an earlier version wrote while the record had a longer or shorter name.</summary>
    public static string? FindJsonFileForType<T>(SaveFolder folder) =>
        folder.List(Ending).FirstOrDefault(file => file[..^Ending.Length].Contains(typeof(T).Name, StringComparison.Ordinal));

    public void Delete<T>() => Delete(typeof(T));

    public void Delete(Type record)
    {
        writing.Wait();
        folder.Delete(FileOf(record));
        onDisk.TryRemove(record, out _);
    }

    /// <summary>For who arrives somewhere and will save beside the game there: the first copy of each record takes ten times as long.</summary>
    public void RehearseSaving()
    {
        Type[] known = [.. records.Keys];
        Rehearsals.Add(() => RecordText.RehearseFreezing(known));
    }

    /// <summary>
    /// Writes every record that has changed, all at one moment. One that has a fault of its own keeps no other back; on a full
    /// disk all stay as they were, or money would be gone without the car.
    /// </summary>
    public bool SaveAll()
    {
        List<(string What, Exception Trouble)> troubles = Follow();
        writing.Wait();
        Write(records, troubles);
        return Tell(troubles);
    }

    /// <summary>The same for who plays on: how everything is now is written beside the game.</summary>
    public async Task<bool> SaveBeside()
    {
        List<(string What, Exception Trouble)> troubles = Follow();
        var now = new List<KeyValuePair<Type, object>>(records.Count);
        foreach ((Type type, object record) in records) Try(troubles, $"copying {type.Name}", () => now.Add(new(type, RecordText.Freeze(record))));
        Task before = writing;
        await (writing = Task.Run(async () =>
        {
            await before;
            Write(now, troubles);
        }));
        return Tell(troubles);
    }

    /// <summary>The text of each record by its full name, as it was last saved; also of those that nobody has asked for yet.</summary>
    public Dictionary<string, string> GetSerializedDataForCloud(IEnumerable<Type> types)
    {
        var texts = new Dictionary<string, string>();
        foreach (Type type in types)
            if ((onDisk.GetValueOrDefault(type) ?? (records.TryGetValue(type, out object? record) ? RecordText.Write(record) : folder.Read(FileOf(type)))) is { } text)
                texts[SavedAsAttribute.NameOf(type)] = text;
        return texts;
    }

    /// <summary>Whoever has a record keeps it, and finds in it what the other one held.</summary>
    public void Replace(object record)
    {
        if (records.TryGetValue(record.GetType(), out object? known)) RecordText.Pour(record, known);
        else records[record.GetType()] = record;
    }

    static Log Log => Stage.Current.Log;

    List<(string What, Exception Trouble)> Follow()
    {
        List<(string What, Exception Trouble)> troubles = [];
        foreach (Action listener in Delegate.EnumerateInvocationList(Saving)) Try(troubles, "before saving", listener);
        return troubles;
    }

    void Write(IEnumerable<KeyValuePair<Type, object>> all, List<(string What, Exception Trouble)> troubles)
    {
        var written = new Dictionary<Type, string>();
        foreach ((Type type, object record) in all)
            Try(troubles, $"saving {type.Name}", () =>
            {
                string text = RecordText.Write(record);
                if (onDisk.GetValueOrDefault(type) == text && folder.Exists(FileOf(type))) return;
                folder.Prepare(FileOf(type), text);
                written[type] = text;
            });
        Try(troubles, "saving", () =>
        {
            folder.PutInPlace();
            foreach ((Type type, string text) in written) onDisk[type] = text;
        });
    }

    bool Tell(List<(string What, Exception Trouble)> troubles)
    {
        foreach ((string what, Exception trouble) in troubles) Log.Error(trouble, what);
        SaveEnded?.Invoke(troubles.Count > 0 ? troubles[0].Trouble : null);
        return troubles.Count == 0;
    }

    static void Try(List<(string What, Exception Trouble)> troubles, string what, Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            troubles.Add((what, exception));
        }
    }

    static string FileOf(Type record) => SavedAsAttribute.NameOf(record) + Ending;

    static void PutAside(string file, Action<string> put)
    {
        try
        {
            put(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error(exception, $"putting {file} aside");
        }
    }

    bool TryRead<T>(string file, string? text, bool asFarAsItGoes = false) where T : class
    {
        if (text == null) return false;
        try
        {
            records[typeof(T)] = RecordText.Read<T>(text, asFarAsItGoes);
            return true;
        }
        catch (JsonException exception)
        {
            // Its message may hold words of the player.
            Log.Error($"reading {file}: {exception.GetType().Name}{(exception is JsonReaderException at ? $" at {at.LineNumber}:{at.LinePosition}" : "")}");
            return false;
        }
    }
}
