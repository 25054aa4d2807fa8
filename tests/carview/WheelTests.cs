/*
 * Checks that a car keeps its height when it changes between the Assembling state and FreeDrive,
 * by comparing trunk and rear wheel before and after each change.
 */
using System.Numerics;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class WheelTests
{
    // Whoever gets in or out sees no jump: body and wheels are where they were, and stand on the ground.
    [Theory]
    [InlineData(0)]
    [InlineData(0.05f)]
    public void ACarStandsTheSameOnItsSpringsAndOnItsWheels(float lower)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        car.View.carData!.rearSuspensionY = lower == 0 ? 0 : car.View.Quorv.RearAxle!.leftWheelCollider!.Transform.LocalPosition.Y + lower;
        car.View.EnterState(ECarViewState.Assembling);
        car.Run(3);
        (float tail, float axle) built = Heights();
        // For lower = 0.05 the tail must be between 0.9 - 0.06 = 0.84 and 0.92 - 0.05 = 0.87.
        Assert.InRange(built.tail, 0.9f - lower * 1.2f, 0.92f - lower);

        car.View.EnterState(ECarViewState.FreeDrive);
        car.Run(0.05f);
        Assert.Equal(built.tail, Heights().tail, 0.012f);
        car.Run(2);
        (float tail, float axle) driven = Heights();
        Assert.Equal(built.tail, driven.tail, 0.03f);

        car.View.EnterState(ECarViewState.Assembling);
        car.Run(0.02f);
        // Right after the change the heights are compared with the driven ones; the height it was
        // built with is asked for after three more seconds.
        Assert.Equal(driven.tail, Heights().tail, 0.004f);
        Assert.Equal(driven.axle, Heights().axle, 0.004f);
        car.Run(3);
        Assert.Equal(built.tail, Heights().tail, 0.008f);
        // X is left out, so wheel and hub may differ across the car.
        Assert.Equal(car.Part("wheel rl").Transform.Position, car.Part("hub rl").Transform.Position, (a, b) => Vector3.Distance(a with { X = 0 }, b with { X = 0 }) < 0.002f);

        (float tail, float axle) Heights() => (car.Part("trunk").Transform.Position.Y, car.Part("wheel rl").Transform.Position.Y);
    }
}
