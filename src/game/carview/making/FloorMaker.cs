namespace Kestrum;

/// <summary>Finds room on the workshop's floor for every part while it is off the car.</summary>
static class FloorMaker
{
    const float Gap = 0.12f, AboveFloor = 0.01f, LayerHeight = 0.6f;
    const int MostLayers = 4;

    // Narrower than that for its height, a thing would fall over: it is laid flat.
    const float SteadyHeight = 2.2f;

    /// <summary>What belongs nearer to the middle of a car is at home on both sides.</summary>
    const float Aside = 0.1f;

    sealed record Item(MainCarPart Part, Quaternion Turn, Vector3 Size, Vector3 Center, int Side, bool IsHidden);

    public static void Make(CarModel car)
    {
        SceneObject floor = car.Root.AddChild("loose parts");
        var items = car.View.carParts.Select(part => Lay(part, car.Config.internalHiddenParts.Contains(part.PlaceID))).OrderByDescending(item => item.Size.Z).ToList();
        // What finds no room on the floor goes on top of the rest.
        for (int layer = 0; items.Count > 0 && layer < MostLayers; layer++)
            foreach (FloorArea area in GameWorld.Self.partsFloor.areas)
                Fill(car, floor, items, area with { height = area.height + layer * LayerHeight });
    }

    /// <summary>Rows along the area, each as deep as its first and deepest part. What goes on at the other side of the car comes last.</summary>
    static void Fill(CarModel car, SceneObject floor, List<Item> left, FloorArea area)
    {
        var items = left.OrderBy(item => RankOn(MathF.Sign(area.from.X + area.to.X), item)).ToList();
        float z = area.from.Y;
        while (items.Find(item => z + item.Size.Z <= area.to.Y && area.from.X + item.Size.X <= area.to.X) is { } deepest)
        {
            float x = area.from.X, depth = deepest.Size.Z;
            for (int i = 0; i < items.Count;)
            {
                Item item = items[i];
                if (x + item.Size.X > area.to.X || item.Size.Z > depth)
                {
                    i++;
                    continue;
                }
                Place(car, floor, item, new Vector3(x + item.Size.X / 2, area.height + AboveFloor + item.Size.Y / 2, z + item.Size.Z / 2));
                x += item.Size.X + Gap;
                items.RemoveAt(i);
                left.Remove(item);
            }
            z += depth + Gap;
        }
    }

    /// <summary>What nobody sees of a car goes on first, so it may lie on top of the rest.</summary>
    static int RankOn(int side, Item item) => item.IsHidden ? 3 : item.Side == side ? 0 : item.Side == 0 ? 1 : 2;

    static void Place(CarModel car, SceneObject floor, Item item, Vector3 middle)
    {
        SceneObject made = floor.AddChild(item.Part.PlaceID);
        made.Transform.SetLocalPose(middle - Vector3.Transform(item.Center, item.Turn), item.Turn);
        car.Views.detachedPlaces.Add(made.Add(new DetachedCarPartPlace { id = item.Part.ID, placeId = item.Part.PlaceID }));
    }

    static Item Lay(MainCarPart part, bool isHidden)
    {
        Bounds bounds = BoundsOf(part);
        Vector3 size = bounds.Size;
        bool isSteady = size.Y <= SteadyHeight * Math.Min(size.X, size.Z);

        // The side that shows on the car stays up.
        float outward = part.Transform.Position.X < 0 ? -1 : 1, ahead = part.Transform.Position.Z < 0 ? -1 : 1;
        Quaternion turn = isSteady ? Quaternion.Identity : size.X < size.Z
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, outward * MathF.PI / 2)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitX, -ahead * MathF.PI / 2);
        float place = part.Transform.PointToWorld(bounds.Center).X;
        return new Item(part, turn, Vector3.Abs(Vector3.Transform(size, turn)), bounds.Center, MathF.Abs(place) < Aside ? 0 : MathF.Sign(place), isHidden);
    }

    /// <summary>Of all that is drawn of it, a wheel with its tire.</summary>
    static Bounds BoundsOf(MainCarPart part)
    {
        var views = new List<MeshView>();
        part.Object.GetInTree(views, includeInactive: true);
        Bounds? all = null;
        foreach (MeshView view in views)
        {
            if (view.Mesh is not { Bounds: var own } || view.Object.Name.Contains(ScrewView.Mark)) continue;
            Vector3 one = part.Transform.PointToLocal(view.Transform.PointToWorld(own.Min)), other = part.Transform.PointToLocal(view.Transform.PointToWorld(own.Max));
            var placed = new Bounds(Vector3.Min(one, other), Vector3.Max(one, other));
            all = all?.With(placed) ?? placed;
        }
        return all ?? default;
    }
}
