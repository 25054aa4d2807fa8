namespace Kestrum;

/// <summary>What demos can expect of the car as a whole.</summary>
static class AssemblingVerbs
{
    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Expect("progress NUMBER", step => MathF.Floor(Car.progress * 100) == step.Number),
    ];

    static CarData Car => GameWorld.Self.mainCarView?.carData ?? throw new DemoFailure("there is no car here");
}
