namespace Kestrum;

/// <summary>Headlights that sleep behind lids in the color of the car, and look out when they are switched on.</summary>
public sealed class CoverLightsAnimation : Component, ICarFeature, IEveryFrame
{
    const float Above = 0.005f, Thick = 0.004f, LooksAhead = 0.2f;

    /// <summary>Down behind the bumper and at last into the nose, where nobody sees them without one, and seconds for the way.</summary>
    public float drop = 0.13f, depth = 0.075f, duration = 0.5f;

    readonly List<Transform> covers = new(2);
    CarView? car;
    float open;

    public void Init(CarModel model)
    {
        if (model.Parts.GetValueOrDefault("hood") is not { _painter: { } hood } || hood.data.SelectMany(static one => one.renderer.Mesh!.Slots).FirstOrDefault(static slot => slot.Name == MeshPainter.Outside) is not { } paint) return;
        foreach (string place in (string[])["light fl", "light fr"])
            if (model.Parts.GetValueOrDefault(place) is { } lamp && lamp.Object.Get<MeshView>()?.Mesh is { } mesh
                && Sheet.Cut(mesh, static (slot, facing) => slot.Name == "lens_clear" && facing.Z > LooksAhead, Above, Thick, paint) is { } lid)
                covers.Add(Sheet.Hang(lamp.Object, "lid", lid, hood).Transform);
        car = model.View;
    }

    public void EveryFrame(float seconds)
    {
        if (car == null) return;
        float wanted = car.State.lightsOn ? 1 : 0;
        if (open == wanted) return;
        open = Smooth.Towards(open, wanted, seconds / duration);
        float way = open * open * (3 - 2 * open);
        foreach (Transform cover in covers)
            if (cover.Object.IsAlive())
                cover.LocalPosition = -new Vector3(0, drop * way, depth * MathF.Max(0, way * 4 - 3));
    }
}
