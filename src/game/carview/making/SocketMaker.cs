namespace Kestrum;

/// <summary>Sockets for what is bought later, and those that ride up and down with the wheels.</summary>
static class SocketMaker
{
    static readonly string[] besideWheels = ["hub", "caliper assembly"];

    public static void Make(CarModel car)
    {
        foreach (Extras note in car.OfKind("socket"))
            if (!note.Has("accepts"))
                car.View.socketsMap[note.Object.Name] = note.Object.GetOrAdd<Socket>();
        foreach (Extras note in car.OfKind("wheel")) HangOnWheel(car, note);
    }

    /// <summary>What sits at a wheel moves with the suspension, and in front it turns with the steering.</summary>
    static void HangOnWheel(CarModel car, Extras center)
    {
        string corner = center.Object.Name[^2..];
        bool isLeft = corner[1] == 'l';
        SceneObject carrier = SocketAt(car, center.Object, $"hub {corner} root");
        if (center.Number("steer") > 0) carrier.Add(new SteeringSocket { isLeft = isLeft });
        else carrier.Add(new RotorSocket { isLeft = isLeft });
        foreach (string part in besideWheels) car.Parts.GetValueOrDefault($"{part} {corner}")?.Object.SetParent(carrier);

        SceneObject wheel = SocketAt(car, center.Object, $"wheel {corner} root");
        var socket = wheel.Add<MovableSocket>();
        socket.defaultPosition = new CarPartLocalPositionData { id = $"wheel {corner}", localPosition = wheel.Transform.LocalPosition };
        car.View.socketsMap[$"wheel {corner}"] = socket;
        car.Parts.GetValueOrDefault($"wheel {corner}")?.Object.SetParent(wheel);
    }

    static SceneObject SocketAt(CarModel car, SceneObject place, string name)
    {
        SceneObject made = car.Visible.AddChild(name);
        made.Transform.LocalPosition = place.Transform.LocalPosition;
        return made;
    }
}
