namespace Kestrum;

/// <summary>A see-through shape where something may go. Made when it is first wanted: whoever holds such a thing has its model loaded.</summary>
static class PlaceGhost
{
    public static SceneObject? Make(SceneObject place, string model)
    {
        if (model == "") return null;
        SceneObject made = place.Stage.Content.Template(model).Spawn(place);
        made.Transform.SetLocalPose(default, Quaternion.Identity);
        var views = new List<MeshView>();
        made.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views) (view.Materials, view.CastsShadow) = ([GameWorld.Self.highlightConfig.PossibleMaterial], false);
        return made;
    }
}
