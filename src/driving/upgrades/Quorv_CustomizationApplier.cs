namespace Kestrum;

public enum UpgradeClass { Speed, Handling, Brake }

/// <summary>Improves the car that it sits on, and remembers how.</summary>
[Needs<Quorv_CarController>]
public sealed class Quorv_CustomizationApplier : Component
{
    const string PaintSlot = "paint_color";

    /// <summary>What is remembered, by the name that a car saves under. Whoever keeps the player's records lends them.</summary>
    public static Dictionary<string, Quorv_CustomizationLoadout> Loadouts { get; set; } = [];

    public string saveFileName = "";
    public bool autoLoadLoadout = true;
    public List<SceneObject> spoilers = [], sirens = [];

    /// <summary>At the highest level: newton meters of engine and front brakes, and the strength of the aid that keeps the car on its way.</summary>
    public float maxEngine = 750, maxBrake = 6000, maxHandling = 0.4f;

    float defEngine, defBrake, defHandling;

    [NotAuthored] public Quorv_CustomizationLoadout loadout { get; private set; } = new();

    Quorv_CarController Car => Object.Get<Quorv_CarController>()!;

    public void LoadLoadout()
    {
        loadout = Loadouts.GetValueOrDefault(saveFileName) ?? new Quorv_CustomizationLoadout();
        Apply();
    }

    public void Paint(Color color)
    {
        loadout.paint = color;
        Save();
    }

    public void Spoiler(int index)
    {
        loadout.spoiler = index;
        Save();
    }

    public void Siren(int index)
    {
        loadout.siren = index;
        Save();
    }

    public int LevelOf(UpgradeClass upgrade) => upgrade switch { UpgradeClass.Speed => loadout.engineLevel, UpgradeClass.Handling => loadout.handlingLevel, _ => loadout.brakeLevel };

    /// <summary>By one level, up to the last one.</summary>
    public void Upgrade(UpgradeClass upgrade)
    {
        int level = Math.Min(LevelOf(upgrade) + 1, Quorv_CustomizationLoadout.MostLevels);
        switch (upgrade)
        {
            case UpgradeClass.Speed: loadout.engineLevel = level; break;
            case UpgradeClass.Handling: loadout.handlingLevel = level; break;
            default: loadout.brakeLevel = level; break;
        }
        Save();
    }

    /// <summary>As it came.</summary>
    public void Reset()
    {
        loadout = new Quorv_CustomizationLoadout();
        Save();
    }

    protected override void OnStarted()
    {
        (defEngine, defBrake, defHandling) = (Car.Engine!.maximumTorqueAsNM, Car.FrontAxle!.maxBrakeTorque, Car.Stability!.tractionHelperStrength);
        if (autoLoadLoadout) LoadLoadout();
        else Apply();
    }

    void Save()
    {
        Loadouts[saveFileName] = loadout;
        Apply();
    }

    void Apply()
    {
        Car.Engine!.maximumTorqueAsNM = At(defEngine, maxEngine, loadout.engineLevel);
        Car.FrontAxle!.maxBrakeTorque = At(defBrake, maxBrake, loadout.brakeLevel);
        Car.Stability!.tractionHelperStrength = At(defHandling, maxHandling, loadout.handlingLevel);
        for (int i = 0; i < spoilers.Count; i++) spoilers[i].Active = i == loadout.spoiler;
        for (int i = 0; i < sirens.Count; i++) sirens[i].Active = i == loadout.siren;

        var views = new List<MeshView>();
        Car.VisibleRoot.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            if (view.Mesh?.Slots.Any(static slot => slot.Name == PaintSlot) == true)
                view.Change(PaintSlot).Color = loadout.paint.a > 0 ? loadout.paint : null;
    }

    /// <summary>Never worse than the car is by itself.</summary>
    static float At(float least, float most, int level) => float.Lerp(least, MathF.Max(most, least), (float)level / Quorv_CustomizationLoadout.MostLevels);
}
