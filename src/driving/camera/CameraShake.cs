namespace Kestrum;

static class CameraShake
{
    /// <summary>What was carried off by its car trembles until it begins anew to move between the steps of the physics.</summary>
    public static IEnumerator<Wait> Fix(SceneObject point)
    {
        if (point.Get<Body>() is not { } body) yield break;
        yield return Wait.PhysicsStep;
        body.Interpolates = false;
        yield return Wait.PhysicsStep;
        body.Interpolates = true;
    }
}
