namespace Kestrum.Platform;

/// <summary>What fills a house: it only shows while the camera is near enough to look through the windows. What says itself until where it is shown, such as its door, keeps to that.</summary>
public sealed class NearOnly : Component
{
    [MainField] public float Metres = 40;

    protected override void OnCreated()
    {
        List<MeshView> views = [];
        Object.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
            if (float.IsPositiveInfinity(view.ShownUntil))
                view.ShownUntil = Metres;
    }
}
