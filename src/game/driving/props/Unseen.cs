namespace Kestrum;

/// <summary>Things are put up again like a set between two acts: when nobody looks, and not in the middle of a race.</summary>
static class Unseen
{
    const float Near = 45, Far = 220, InPicture = 0.3f;

    static readonly Collider[] found = new Collider[1];
    static readonly HitFilter cars = new(LayerMask.Of(Layer.CarBody, Layer.Wheel), WithTriggers: false);

    public static bool Is(Vector3 place, Stage stage)
    {
        if (WorldState.GameMode == EGameMode.Racing) return false;
        if (stage.Drawing.Camera is not { } camera || !camera.IsAlive()) return true;
        Vector3 way = place - camera.Transform.Position;
        float distance = way.Length();
        return distance > Near && (distance > Far || Vector3.Dot(way / distance, camera.Transform.Forward) < InPicture) && stage.Physics.OverlapSphere(place, 2.5f, cars, found) == 0;
    }
}
