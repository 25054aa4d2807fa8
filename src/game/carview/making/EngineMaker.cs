/*
 * Puts the engine below a placeholder that keeps its pose on the car, then records what carries it
 * and which parts belong to it. The car's parts must be listed before.
 */
namespace Kestrum;

/// <summary>The engine hangs together, so that the hoist can take it as a whole.</summary>
static class EngineMaker
{
    public const string Steam = "workshop/props/engine_steam";

    /// <summary>It stands on these.</summary>
    static readonly string[] carriers = ["axle front"];

    public static void Make(CarModel car)
    {
        if (car.Find("engine") is not { } engine) return;
        SceneObject place = car.Visible.AddChild("engine place");
        // A local pose is copied, so it fits an engine that hangs directly below the visible root.
        place.Transform.SetLocalPose(engine.Transform.LocalPosition, engine.Transform.LocalRotation);
        engine.SetParent(place);
        (car.View.Engine.enginePartsParent, car.View.Engine.enginePlaceHolder) = (engine.Transform, place.Transform);
        // A carrier this car lacks comes back as null, which OfType drops, so it is not required.
        car.View.Engine.enginePartsRequired = [.. carriers.Select(place => car.Parts.GetValueOrDefault(place)).OfType<MainCarPart>()];
        SceneObject steam = car.View.Stage.Content.Template(Steam).Spawn(place);
        steam.Transform.SetLocalPose(new Vector3(0, 0.3f, 0), Angles.ToRotation(new Vector3(-90, 0, 0))); // upwards
        car.View.Engine.engineParts = [.. car.View.carParts.Where(part => part.Object.IsWithin(engine))];
    }
}
