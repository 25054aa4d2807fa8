using Newtonsoft.Json;

namespace Kestrum;

/// <summary>Holds everything the game remembers, one record of each type, and keeps each in a file of its own.</summary>
public sealed class DataService(SaveFolder folder)
{
    const string Ending = ".json";

    static readonly JsonSerializerSettings settings = new() { ReferenceLoopHandling = ReferenceLoopHandling.Ignore };

    readonly Dictionary<Type, object> records = new(13);
    readonly Dictionary<string, string> cloudCopy = new(32);
    readonly Dictionary<Type, string> onDisk = new(13);

    /// <summary>For records that follow what happens in the scene: now they must be up to date.</summary>
    public event Action? Saving;

    /// <summary>Brings what went wrong, if anything did. What was not written stays in memory, and the next save tries again.</summary>
    public event Action<Exception?>? SaveEnded;

    public string Folder => folder.Path;

    /// <summary>The records themselves, by type.</summary>
    public Dictionary<Type, object> GetAllData => records;

    public T? GetData<T>() where T : class => records.GetValueOrDefault(typeof(T)) as T;
    public void PushData<T>(T record) where T : class => records[typeof(T)] = record;
    public void PushData(object record, Type type) => records[type] = record;

    /// <summary>For a record that is read when it is first asked for.</summary>
    public T GetOrLoad<T>() where T : class, new()
    {
        if (GetData<T>() == null && !TryLoad<T>()) PushData(new T());
        return GetData<T>()!;
    }

    /// <summary>False when there is none that can be read. A broken one is put aside, and the version before it counts.</summary>
    public bool TryLoad<T>() where T : class
    {
        string name = SavedAsAttribute.NameOf(typeof(T)), file = FileOf(typeof(T));
        if (!folder.Exists(file) && FindJsonFileForType<T>(folder) is { } renamed) file = renamed;
        if (!folder.Exists(file) && folder.ReadSpare(file) == null)
        {
            Log.Info($"[IDataSaver] Path Does not exist: {name}");
            return false;
        }

        T? record = TryRead<T>(file, folder.Read);
        if (record == null)
        {
            Log.Error($"[IDataSaver] FAILED to load: {name}");
            PutAside(file);
            record = TryRead<T>(file, folder.ReadSpare);
        }
        if (record != null) records[typeof(T)] = record;
        return record != null;
    }

    /// <summary>A file that an earlier version wrote while the record had a longer or shorter name.</summary>
    public static string? FindJsonFileForType<T>(SaveFolder folder) =>
        folder.List(Ending).FirstOrDefault(file => file[..^Ending.Length].Contains(typeof(T).Name, StringComparison.Ordinal));

    public void Delete<T>()
    {
        folder.Delete(FileOf(typeof(T)));
        onDisk.Remove(typeof(T));
    }

    /// <summary>Writes every record that has changed. One that fails does not keep the others from being written.</summary>
    public bool SaveAll()
    {
        Exception? trouble = null;
        foreach (Action listener in Saving?.GetInvocationList() ?? [])
        {
            try
            {
                listener();
            }
            catch (Exception exception)
            {
                Log.Error(exception, "before saving"); // what the others have to write down is written all the same
            }
        }
        foreach ((Type type, object record) in records)
        {
            try
            {
                string text = JsonConvert.SerializeObject(record, settings);
                if (onDisk.GetValueOrDefault(type) == text && folder.Exists(FileOf(type))) continue;
                folder.Write(FileOf(type), text);
                onDisk[type] = text;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
            {
                Log.Error(exception, $"saving {type.Name}");
                trouble ??= exception;
            }
        }
        SaveEnded?.Invoke(trouble);
        return trouble == null;
    }

    /// <summary>The text of each record by its full name. The next call fills the same map anew.</summary>
    public Dictionary<string, string> GetSerializedDataForCloud()
    {
        cloudCopy.Clear();
        foreach ((Type type, object record) in records) cloudCopy.Add(SavedAsAttribute.NameOf(type), JsonConvert.SerializeObject(record, settings));
        return cloudCopy;
    }

    static Log Log => Stage.Current.Log;

    static string FileOf(Type record) => SavedAsAttribute.NameOf(record) + Ending;

    void PutAside(string file)
    {
        try
        {
            folder.PutAside(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error(exception, $"putting {file} aside");
        }
    }

    static T? TryRead<T>(string file, Func<string, string?> read) where T : class
    {
        try
        {
            return read(file) is { Length: > 0 } text ? JsonConvert.DeserializeObject<T>(text, settings) : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error(exception, $"reading {file}");
            return null;
        }
    }
}
