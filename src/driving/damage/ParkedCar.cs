namespace Kestrum;

/// <summary>Stands with its brakes on: whoever runs into it shoves it aside, and it stays there.</summary>
[Needs<Body>]
public sealed class ParkedCar : Component
{
    const float Kilograms = 800, Braking = 3;

    protected override void OnCreated()
    {
        Body body = Object.Get<Body>()!;
        // It slides on its wheels, which have no colliders, and so at the height where it was parked.
        (body.Mass, body.HasGravity, body.Frozen) = (Kilograms, false, Axes.MoveY | Axes.TurnX | Axes.TurnZ);
        (body.Drag, body.TurningDrag) = (Braking, Braking);
    }

    protected override void OnStarted() => Object.Get<Body>()!.Sleep();
}
