namespace Kestrum;

/// <summary>
/// Belongs to a place of the car and not to the part that fills it, such as the holder of the number plate: it moves over to
/// whatever takes the place. A part may have a better spot for it, marked by an object whose name begins alike.
/// </summary>
public sealed class PlaceFixture : Component
{
    public void MoveTo(SceneObject part)
    {
        Object.SetParent(part, keepWorldPose: false);
        foreach (SceneObject child in part.Children)
            if (child != Object && child.Name.StartsWith(Object.Name, StringComparison.Ordinal))
                Transform.SetLocalPose(child.Transform.LocalPosition, child.Transform.LocalRotation);
    }
}
