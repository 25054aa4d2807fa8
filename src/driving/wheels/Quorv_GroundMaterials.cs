namespace Kestrum;

/// <summary>What each ground does to a tyre. The first one counts where nothing else is known.</summary>
public sealed class Quorv_GroundMaterials : Asset, IChecked
{
    const string File = "vehicle/grounds";

    public GroundMaterialFrictions[] frictions = [];

    /// <summary>Instead of dust and clods, wherever it has rained.</summary>
    public Template wetParticles = null!;

    /// <summary>For grounds painted with several surfaces at once.</summary>
    public TerrainFrictions[] terrainFrictions = [];

    public static Quorv_GroundMaterials Instance => Stage.Current.Content.Asset<Quorv_GroundMaterials>(File);

    public void Check(Complaints complaints)
    {
        if (frictions.Length == 0) complaints.Add("frictions", "at least one ground is needed, for everything that has none of its own");
        foreach (TerrainFrictions terrain in terrainFrictions)
        {
            if (terrain.surfaceIndexes.Length != LayerMap.Layers) complaints.Add("terrainFrictions", $"a painted ground needs {LayerMap.Layers} surfaceIndexes; here are {terrain.surfaceIndexes.Length}");
            foreach (SurfaceIndex layer in terrain.surfaceIndexes)
                if (layer.index < 0 || layer.index >= frictions.Length)
                    complaints.Add("terrainFrictions", $"there is no ground {layer.index}; the last one is {frictions.Length - 1}");
        }
    }
}

/// <summary>How tyres hold and sound on one kind of ground.</summary>
[Authored]
public sealed class GroundMaterialFrictions
{
    public Surface groundMaterial = null!;
    public float forwardStiffness = 1;
    public float sidewaysStiffness = 1;

    /// <summary>From this slip on, a tyre smokes, squeals and leaves marks.</summary>
    public float slip = 0.25f;

    /// <summary>How much it slows a rolling wheel, in newton metres for each radian per second.</summary>
    public float damp = 1;

    /// <summary>Wheels sink in.</summary>
    public bool isDeep;

    /// <summary>Of the skidding sound.</summary>
    public float volume = 1;

    /// <summary>What skidding wheels throw up, what it sounds like, and what they leave.</summary>
    public Template groundParticles = null!;

    /// <summary>That is the tyre's own smoke, so it has the color that the player chose for it.</summary>
    public bool burnsRubber;

    /// <summary>In km/h: from then on rolling wheels raise it, too. 0 where only sliding ones do.</summary>
    public float dustyFrom;
    public SoundID groundSound = null!;

    /// <summary>Of wheels that only roll.</summary>
    public SoundID rollSound = null!;
    public Template skidmark = null!;
}

/// <summary>Which ground lies where on a painted terrain.</summary>
[Authored]
public sealed class TerrainFrictions
{
    public Surface groundMaterial = null!;
    public LayerMap map = null!;

    /// <summary>One for each layer that the terrain is painted with, and one for what has none.</summary>
    public SurfaceIndex[] surfaceIndexes = [];
}

[Authored]
public sealed class SurfaceIndex
{
    /// <summary>The ground's place in the list.</summary>
    [MainField] public int index;
}
