namespace Kestrum;

/// <summary>All that can be stuck onto cars, side by side: toys nod, lights flash, plates are written on.</summary>
public sealed class AccessoryShelf : Component, IEveryFrame
{
    const float Hook = 0.11f;

    readonly List<StrobeLightView> strobes = [];

    /// <summary>Which folder of content/accessories, how many of them in a row, and from one to the next in meters.</summary>
    public string shows = "toys";
    public int columns = 12;
    public Vector2 gap = new(0.14f, 0.2f);

    public void EveryFrame(float seconds)
    {
        foreach (StrobeLightView strobe in strobes) strobe.Flash(seconds, out _);
    }

    protected override void OnStarted()
    {
        string[] things = [.. Stage.Content.List($"accessories/{shows}")];
        for (int i = 0; i < things.Length; i++)
        {
            SceneObject thing = Stage.Content.Template(things[i]).Spawn(Object);
            thing.Transform.SetLocalPose(new Vector3(((columns - 1) / 2f - i % columns) * gap.X, -(i / columns) * gap.Y, 0), Quaternion.Identity);
            if (thing.Get<ToyView>()?.toyPosType is EToySocket.Mirror or EToySocket.Airvent) thing.Transform.LocalPosition += Vector3.UnitY * Hook;
            thing.Active = true;
            string type = things[i][(things[i].LastIndexOf('/') + 1)..];
            thing.Get<NumberPlateView>()?.Init(new CarNumberPlateData { type = Enum.Parse<ENumberPlateType>(type) });
            if (thing.Get<StrobeLightView>() is { } strobe) Light(strobe, Enum.Parse<EStrobeType>(type));
        }
    }

    void Light(StrobeLightView strobe, EStrobeType type)
    {
        strobe.InitAsNew(type);
        strobe.Begin();
        strobe.Transform.LocalAngles = new Vector3(-90, 0, 0);
        strobes.Add(strobe);
    }
}
