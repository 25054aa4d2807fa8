namespace Kestrum;

/// <summary>A number of its own on its plates: as built, all cars of a model wear that of the player's.</summary>
public sealed class OwnNumber : Component
{
    const string Printed = "sheet", FromAfar = "car_plate";

    /// <summary>Each picture repeats over the whole sheet on which a plate is printed; one of them is as large as the plate there.</summary>
    static readonly Vector2 repeats = new(1024 / 352f, 640 / 90f);
    static readonly string[] plates = ["plate front", "plate back"];

    static int given;

    /// <summary>The next car takes the next one.</summary>
    [MainField] public List<Texture> numbers = [];

    public static void Write(Texture number, SceneObject car)
    {
        foreach (string plate in plates)
            if (car.FindBelow(plate)?.Get<MeshView>() is { } view)
                (view.Change(Printed).ColorMap, view.Change(Printed).Tiling) = (number, repeats);
        // Cars that are only seen from outside are all of one piece.
        if (car.Get<MeshView>() is { } whole) whole.Change(FromAfar).ColorMap = number;
    }

    protected override void OnCreated() => Write(numbers[given++ % numbers.Count], Object);
}
