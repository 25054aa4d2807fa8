namespace Kestrum;

/// <summary>What the player stuck onto his car. Everything comes back from its record; what cannot be made this time stays saved.</summary>
static class Accessory
{
    /// <summary>The part that something was stuck onto; none is the car itself.</summary>
    public static MainCarPart? FindCarrier(CarAssembler car, string? uid, out bool isGone)
    {
        isGone = false;
        if (string.IsNullOrWhiteSpace(uid)) return null;
        MainCarPart? part = car.FindConfig(uid) is { } config && car.IsInstalledPlaceId(config.placeId) ? car.GetCurrentPart(config.placeId) : null;
        isGone = part?.ID != uid;
        return isGone ? null : part;
    }

    public static T? Spawn<T>(string template, Vector3 position, Quaternion rotation) where T : Component
    {
        Stage stage = Stage.Current;
        if (!stage.Content.Has(template)) return null;
        SceneObject made = stage.Content.Template(template).Spawn();
        made.Transform.SetPose(position, rotation);
        made.Active = true;
        return made.Get<T>();
    }
}
