using System.Collections;
using System.Reflection;

namespace Kestrum;

/// <summary>The records.</summary>
public interface IWithSaves : IHanded<IWithSaves>
{
    static IWithSaves IHanded<IWithSaves>.ToHand => GameWorld.GetOrMake();

    DataService ds { get; }
    WorldData Data { get; }
}

/// <summary>The ways from place to place, and what one can do where one is.</summary>
public interface IWithScenes : IHanded<IWithScenes>
{
    static IWithScenes IHanded<IWithScenes>.ToHand => GameWorld.GetOrMake();

    ScenesService sceneService { get; }
    GameRun gameInit { get; }
    GameStateMachine? sm { get; }
}

/// <summary>The player's body.</summary>
public interface IWithHero : IHanded<IWithHero>
{
    static IWithHero IHanded<IWithHero>.ToHand => GameWorld.GetOrMake();

    HeroEntity? hero { get; }
    WalkingConfig walking { get; }
}

/// <summary>How things are marked that the player can handle.</summary>
public interface IWithMarks : IHanded<IWithMarks>
{
    static IWithMarks IHanded<IWithMarks>.ToHand => GameWorld.GetOrMake();

    HighlightConfiguration highlightConfig { get; }
}

public sealed partial class GameWorld : IWithHero, IWithSaves, IWithScenes, IWithMarks
{
    static readonly FieldInfo[] references = typeof(GameWorld).GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);

    public readonly Happenings happenings;
    public readonly Purse purse;

    public static readonly LayerMask StrobePlacementMask = LayerMask.Placement;

    public WorldData Data { get; } = new();
    public GameConfig gameConfig = null!;
    public SceneDB sceneDb = null!;
    public HighlightConfiguration highlightConfig { get => field ??= Read<HighlightConfiguration>("config/highlights"); set; }
    public DataService ds { get; set; } = null!;
    public GameRun gameInit { get; set; } = null!;
    public UIService uis = null!;
    public ScenesService sceneService { get; set; } = null!;
    public SceneInitSystem sceneInitSystem = null!;
    public RegionSystem regionSystem = null!;

    public WalkingConfig walking { get => field ??= Read<WalkingConfig>("config/walking"); set; }

    /// <summary>The player's body. The garage menu has none, and whose scene is gone is none any more.</summary>
    public HeroEntity? hero { get => field.IsAlive() ? field : null; set; }

    /// <summary>Of the loaded scenes.</summary>
    public readonly List<SceneContainer> scenes = new(5);
    public readonly List<PlaceMarker> placeMarkers = new(4);
    public readonly List<Entity> props = new(5);

    /// <summary>Of the loaded scene.</summary>
    public GameStateMachine? sm { get; set; }

    static T Read<T>(string path) where T : Asset => Stage.Current.Content.Asset<T>(path);

    /// <summary>Drops what belongs to scenes that are gone, from every list and field, so that it does not stay in memory.</summary>
    public void ClearNulls()
    {
        foreach (FieldInfo field in references)
        {
            object? value = field.GetValue(this);
            if (value is ILiving { IsDestroyed: true } && !field.IsInitOnly) field.SetValue(this, null);
            if (value is not IList { IsFixedSize: false } list) continue;
            for (int i = list.Count - 1; i >= 0; i--)
                if (list[i] is null or ILiving { IsDestroyed: true })
                    list.RemoveAt(i);
        }
    }
}
