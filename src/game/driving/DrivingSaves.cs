namespace Kestrum;

/// <summary>How the player likes to drive.</summary>
[SavedAs("Kestrum.DrivingSaves")]
public sealed class DrivingSaves
{
    /// <summary>By name, so that it outlives a new order of the presets. Null until he has chosen one.</summary>
    public string? behavior;

    /// <summary>How often he has driven off.</summary>
    public int drives;

    /// <summary>He looks at his car from outside, and from where.</summary>
    public bool isSeenFromOutside;
    public Quorv_Camera.CameraMode view;

    /// <summary>The same in races, where all begin behind their car.</summary>
    public Quorv_Camera.CameraMode viewInRaces;

    /// <summary>How far away from his car he is then; 1 is as far as it is large.</summary>
    public float zoom = 1;

    /// <summary>Cars that were improved on the test ground.</summary>
    public readonly Dictionary<string, Quorv_CustomizationLoadout> loadouts = [];

    public static DrivingSaves Of(DataService data) => data.GetOrLoad<DrivingSaves>();

    /// <summary>At the start of the game. A preset that is no more leaves everything as it is.</summary>
    public void Apply()
    {
        Quorv_CustomizationApplier.Loadouts = loadouts;
        int index = Array.FindIndex(Quorv_Settings.Instance.behaviorTypes, type => type.behaviorName == behavior);
        if (index >= 0) Quorv_SceneManager.SetBehavior(index);
    }
}
