using Kestrum.Online;

namespace Kestrum;

/// <summary>A garage that was kept elsewhere, with what the player wants to know before he chooses.</summary>
public sealed class CloudLoadedData
{
    /// <summary>All that travels with a player, by the name it is saved under.</summary>
    public static readonly IReadOnlyDictionary<string, Type> Types = ContentFolder.Code.SelectMany(static code => code.GetTypes())
        .Where(static type => Attribute.GetCustomAttribute(type, typeof(SavedAsAttribute)) is SavedAsAttribute { StaysHere: false })
        .ToDictionary(SavedAsAttribute.NameOf);

    readonly Dictionary<Type, object> records = [];

    public CloudLoadedData(Document document)
    {
        Document = document;
        foreach ((string name, string text) in document.Fields)
            if (Types.TryGetValue(name, out Type? type) && Read(type, text) is { } record)
                records[type] = record;
    }

    public Document Document { get; }

    /// <summary>One bad record keeps nobody from his garage, but without himself and his cars there is none.</summary>
    public bool IsReadable => GetGPD() != null && GetCarsData() != null;

    public GlobalPlayerData? GetGPD() => Get<GlobalPlayerData>();
    public PlayerCarsData? GetCarsData() => Get<PlayerCarsData>();

    /// <summary>What is not in it begins anew: half of one garage and half of the other would be none.</summary>
    public void PutInto(DataService saves)
    {
        KeepSettings(saves.GetData<GlobalPlayerData>()!, GetGPD()!);
        foreach (Type type in Types.Values)
            if (records.TryGetValue(type, out object? record)) saves.Replace(record);
            else if (saves.GetAllData.ContainsKey(type)) saves.Replace(Activator.CreateInstance(type)!);
            else saves.Delete(type);
    }

    /// <summary>They fit this computer and the ears beside it.</summary>
    static void KeepSettings(GlobalPlayerData here, GlobalPlayerData there)
    {
        (there.language, there.quality, there.postProcessEnabled, there.isRealtimeLight, there.raceControlsType) = (here.language, here.quality, here.postProcessEnabled, here.isRealtimeLight, here.raceControlsType);
        (there.soundOn, there.musicOn, there.voicesOn, there.soundVolume, there.musicVolume, there.carSoundsVolume, there.carMusicVolume) = (here.soundOn, here.musicOn, here.voicesOn, here.soundVolume, here.musicVolume, here.carSoundsVolume, here.carMusicVolume);
        (there.audioFormConsent, there.formConsent2) = (here.audioFormConsent, here.formConsent2);
    }

    T? Get<T>() where T : class => records.GetValueOrDefault(typeof(T)) as T;

    static object? Read(Type type, string text)
    {
        foreach (bool asFarAsItGoes in new[] { false, true })
            try
            {
                return RecordText.Read(type, text, asFarAsItGoes);
            }
            catch (Exception trouble)
            {
                // Its message may hold words of the player.
                Clog.LogError($"[Cloud] {type.Name} cannot be read{(asFarAsItGoes ? "" : " whole")}: {trouble.GetType().Name}");
            }
        return null;
    }
}
