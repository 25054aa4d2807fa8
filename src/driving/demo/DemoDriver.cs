namespace Kestrum;

/// <summary>Drives the player's car as a person at a keyboard does: with whole key presses, tapping for the half ones.</summary>
public sealed class DemoDriver
{
    const float Tap = 0.02f;

    public static Quorv_CarController Car =>
        Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() ? car : throw new DemoFailure("the player sits in no car");

    public static void Hold(Key key, bool isDown = true) => DemoHands.Hold(key, isDown);

    public void LetGo()
    {
        foreach (Key key in (Key[])[Key.W, Key.S, Key.A, Key.D, Key.Space]) Hold(key, false);
    }

    /// <summary>Keeps the car on its way to a point at a speed. Call it in each frame.</summary>
    public void Drive(Vector3 to, float speed)
    {
        Quorv_CarController car = Car;
        Vector3 ahead = car.Transform.PointToLocal(to);
        if (ahead.Z < 0) ahead = new Vector3(MathF.CopySign(10, ahead.X), 0, 1); // turn round first
        // Along the arc that leads there.
        Steer(car.Inputs!.WishFor(car, 2 * ahead.X / (ahead.X * ahead.X + ahead.Z * ahead.Z)));
        KeepSpeed(speed);
    }

    public static void KeepSpeed(float speed)
    {
        Hold(Key.W, Car.speed < speed - 0.5f);
        Hold(Key.S, Car.speed > MathF.Max(speed + 6, 1.5f)); // at a standstill the brake means reverse
    }

    /// <summary>The keys follow the wish the way they follow a hand: pressed until it is reached, then let go.</summary>
    static void Steer(float wish)
    {
        if (DemoHands.Steer(wish)) return;
        float steering = Quorv_InputManager.Instance.GetInputs().steerInput;
        Hold(Key.D, wish > steering + Tap || wish > Tap && wish > steering && steering >= 0);
        Hold(Key.A, wish < steering - Tap || wish < -Tap && wish < steering && steering <= 0);
    }
}
