namespace Kestrum;

/// <summary>Loose parts that fell through the ground come back to their place.</summary>
public sealed class FallingCarPartSafety : Component, IEveryFrame
{
    /// <summary>In meters under the place of the car: deeper than any valley it drives through.</summary>
    const float Depth = 30;

    public CarView car = null!;

    int next;

    public static void Hang(CarModel car) => car.Root.Add(new FallingCarPartSafety { car = car.View });

    /// <summary>One part a frame.</summary>
    public void EveryFrame(float seconds)
    {
        if (car.Assembler == null || car.carParts.Count == 0) return;
        next = (next + 1) % car.carParts.Count;
        MainCarPart part = car.carParts[next];
        if (part.Flags is { IsInstalled: false, IsHeld: false } && part.Transform.Position.Y < Transform.Position.Y - Depth) car.Assembler.Looks.PlaceAsDetached(part, kinematic: false);
    }
}
