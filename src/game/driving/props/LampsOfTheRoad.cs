namespace Kestrum;

/// <summary>Above a list of lights that belong to lamps standing elsewhere.</summary>
public sealed class LampsOfTheRoad : Component
{
    public (Lamp?, LensFlare?) Nearest(Vector3 place, float within)
    {
        foreach (SceneObject light in Object.Children)
            if ((light.Transform.Position - place).XZDistance2() < within * within)
                return (light.Get<Lamp>(), light.Get<LensFlare>());
        return (null, null);
    }
}
