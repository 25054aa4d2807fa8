/*
 * Joins the parts and places of the scene to a SimpleAssembler, which holds the rules and the
 * saved record, while this side moves props, shows places and switches the lights. OnStarted has
 * to run before the other methods, as it creates the assembler. Later TryInstall and TakeOff
 * change the record first and the scene after it, and progress comes back through
 * OnProgressUpdated to ShowLights.
 */
namespace Kestrum;

/// <summary>Something that is decorated, such as the festive tree, with its places and what lies about for them.</summary>
public sealed class SimpleAssembleView : Component
{
    [Handed] readonly IWithSaves world = null!;
    public string entityUID = "";
    public List<SimpleAssemblePart> parts = [];
    public List<SimpleInstallPlace> installPlaces = [];

    /// <summary>Lit as long as nothing is missing.</summary>
    [Authored] SceneObject lights = null!;
    [Authored] ColorAnimator? animator;

    SimpleAssembler assembler = null!;

    public bool IsComplete => assembler.progress >= 1;

    public bool CanInstall(SimpleAssemblePart part, SimpleInstallPlace place) => assembler.CanInstall(part.entityUID, place.placeId);

    public bool TryInstall(SimpleAssemblePart part, SimpleInstallPlace place)
    {
        if (!assembler.TryInstall(part.entityUID, place.placeId)) return false;
        HidePlaces();
        part.prop.PlaceAnimated(SpotOf(place));
        return true;
    }

    public void TakeOff(SimpleAssemblePart part)
    {
        // Removing comes first, so the place it has just left counts as free and is shown too.
        assembler.Remove(part.entityUID);
        foreach (SimpleInstallPlace place in installPlaces)
            if (CanInstall(part, place)) place.ShowFor(part);
    }

    /// <summary>Everything that lies about, wherever it fits.</summary>
    public void AssembleAll()
    {
        // Each install fills its place before the next part searches, so two parts never get the
        // same one.
        foreach (SimpleAssemblePart part in parts)
            if (assembler.PlaceOf(part.entityUID) == null && installPlaces.Find(place => CanInstall(part, place)) is { } free) TryInstall(part, free);
    }

    public void HidePlaces()
    {
        foreach (SimpleInstallPlace place in installPlaces) place.Hide();
    }

    protected override void OnStarted()
    {
        Dictionary<string, SimpleAssembleData> saves = world.ds.GetData<SimpleAssembleSaves>()!.simpleAssembleData;
        // A new record goes into the saves at once, since the assembler changes that very object.
        if (!saves.TryGetValue(entityUID, out SimpleAssembleData? data)) saves[entityUID] = data = new SimpleAssembleData();
        assembler = new SimpleAssembler(data);
        foreach (SimpleInstallPlace place in installPlaces) assembler.AddPlace(place.placeId, place.availableType);
        foreach (SimpleAssemblePart part in parts)
        {
            part.decorated = this;
            assembler.AddPart(part.entityUID, part.partType);
        }
        // Needs all places and parts to be added before it, or it would take them for gone and
        // clear them from the record.
        assembler.Fit();
        HidePlaces();
        foreach (SimpleAssemblePart part in parts)
            if (assembler.PlaceOf(part.entityUID) is { } place)
                part.prop.SnapToTargetInstant(SpotOf(installPlaces.Find(one => one.placeId == place)!), Vector3.Zero, Vector3.Zero);
        // Fit has already reported its progress by now, so the lights are set once by hand.
        assembler.OnProgressUpdated += ShowLights;
        ShowLights();
    }

    /// <summary>The place itself is hidden while something hangs there.</summary>
    static Transform SpotOf(SimpleInstallPlace place)
    {
        // The hook hangs beside the place and not under it, so hiding the place does not hide it.
        // It is found again by its name, which keeps it at one hook for each place.
        SceneObject carrier = place.Object.Parent!;
        string name = $"{place.placeId} hook";
        SceneObject hook = carrier.Children.FirstOrDefault(child => child.Name == name) ?? carrier.AddChild(name);
        hook.Transform.SetLocalPose(place.Transform.LocalPosition, place.Transform.LocalRotation);
        return hook.Transform;
    }

    void ShowLights()
    {
        // Stops here while nothing changes, so the animation does not start over with each update.
        if (lights.Active == IsComplete) return;
        lights.Active = IsComplete;
        if (IsComplete) animator?.Animate();
        else animator?.Stop();
    }
}
