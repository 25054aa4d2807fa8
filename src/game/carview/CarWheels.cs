namespace Kestrum;

/// <summary>How the wheels are set: higher or lower, further out, leaning. It holds for driving and for standing alike.</summary>
public sealed class CarWheels(CarView car)
{
    /// <summary>In degrees.</summary>
    public const float MostCamber = 20;

    const float MostSuspension = 0.06f, MostOffset = 0.05f;

    readonly Dictionary<Quorv_WheelCollider, Vector3> wheelsAsMade = new(4);

    /// <summary>The heights that the player may choose from, in front and behind.</summary>
    public Vector2 minMaxSuspensionY => HeightsOf(car.Quorv.FrontAxle);
    public Vector2 otherMinMaxSusppensionY => HeightsOf(car.Quorv.RearAxle);

    /// <summary>How far from the middle of the car a wheel may stand.</summary>
    public Vector2 frontOffsets => OffsetsOf(car.Quorv.FrontAxle);
    public Vector2 rearOffsets => OffsetsOf(car.Quorv.RearAxle);

    /// <summary>The wheels one sees turn only a share of the steering, for tyres so wide that they would cut the fenders.</summary>
    public bool doLimitSteeringAngle;
    public float wheelModelAngleCoeff = 5;

    /// <summary>As the car's record says; 0 is as it was made.</summary>
    public void AdjustWheelColliders()
    {
        if (car.carData is not { } data) return;
        NoteHeights(data);
        doLimitSteeringAngle = data.limitsShownSteering;
        if (data.frontSuspensionY != 0) SetFrontSuspensionY(data.frontSuspensionY);
        if (data.rearSuspensionY != 0) SetRearSuspensionY(data.rearSuspensionY);
        if (data.frontOffsetX != 0) SetFrontOffsetX(data.frontOffsetX);
        if (data.rearOffsetX != 0) SetRearOffsetX(data.rearOffsetX);
        SetCamberF(data.camberF);
        SetCamberR(data.camberR);
    }

    /// <summary>Once for each car, so that the player can go back to them.</summary>
    void NoteHeights(CarData data)
    {
        Note(car.Quorv.FrontAxle, ref data.defaultFrontSuspensionY, ref data.frontSuspensionY);
        Note(car.Quorv.RearAxle, ref data.defaultRearSuspensionY, ref data.rearSuspensionY);

        void Note(Quorv_Axle? axle, ref float usual, ref float chosen)
        {
            if (usual != 0 || axle?.leftWheelCollider is not { } wheel) return;
            usual = MadeAt(wheel).Y;
            if (chosen == 0) chosen = usual;
        }
    }

    public void SetFrontSuspensionY(float suspensionY) => SetWheels(car.Quorv.FrontAxle, height: suspensionY);
    public void SetRearSuspensionY(float suspensionY) => SetWheels(car.Quorv.RearAxle, height: suspensionY);
    public void SetCamberF(float value) => SetWheels(car.Quorv.FrontAxle, camber: value);
    public void SetCamberR(float value) => SetWheels(car.Quorv.RearAxle, camber: value);
    public void SetFrontOffsetX(float offsetX) => SetWheels(car.Quorv.FrontAxle, fromMiddle: offsetX);
    public void SetRearOffsetX(float offsetX) => SetWheels(car.Quorv.RearAxle, fromMiddle: offsetX);

    void SetWheels(Quorv_Axle? axle, float? height = null, float? fromMiddle = null, float? camber = null)
    {
        Set(axle?.leftWheelCollider, -1);
        Set(axle?.rightWheelCollider, 1);

        void Set(Quorv_WheelCollider? wheel, float side)
        {
            if (wheel == null) return;
            Vector3 made = MadeAt(wheel), now = wheel.Transform.LocalPosition;
            now = new Vector3(fromMiddle * side ?? now.X, height ?? now.Y, now.Z);
            (wheel.Transform.LocalPosition, wheel.camber) = (now, camber ?? wheel.camber);
            car.springs.SetWheel(wheel.placeId, made.Y - now.Y, (now.X - made.X) * side, wheel.camber);
        }
    }

    Vector3 MadeAt(Quorv_WheelCollider wheel)
    {
        wheelsAsMade.TryAdd(wheel, wheel.Transform.LocalPosition);
        return wheelsAsMade[wheel];
    }

    Vector2 OffsetsOf(Quorv_Axle? axle)
    {
        float made = axle?.rightWheelCollider is { } wheel ? MadeAt(wheel).X : 0;
        return new Vector2(made, made + MostOffset);
    }

    Vector2 HeightsOf(Quorv_Axle? axle)
    {
        float made = axle?.leftWheelCollider is { } wheel ? MadeAt(wheel).Y : 0;
        return new Vector2(made - MostSuspension, made + MostSuspension);
    }

    /// <summary>Before a drive: whatever sits there now rolls and steers, bought wheels too.</summary>
    internal void TakeWheels()
    {
        foreach (Quorv_WheelCollider wheel in car.Quorv.AllWheelColliders)
            wheel.Wear(car.Assembler?.GetCurrentPart(wheel.placeId)?.Object, car.Assembler?.GetCurrentPart($"caliper assembly {wheel.placeId[^2..]}")?.Object);
    }

    /// <summary>Before a drive: the body begins where it is seen.</summary>
    internal void LetWheelsCarry()
    {
        car.ShowWhereItStands();
        (Vector3 position, Quaternion rotation) = (car.visibleRoot.Transform.Position, car.visibleRoot.Transform.Rotation);
        car.springs.Rest();
        car.Rb.Warp(position, rotation);
    }

    /// <summary>After a drive all stays as it is seen, steered wheels too, and new parts fit there.</summary>
    internal void LetSpringsCarry()
    {
        (Vector3 position, Quaternion rotation) = (car.Transform.Position, car.Transform.Rotation);
        foreach (Quorv_WheelCollider wheel in car.Quorv.AllWheelColliders)
        {
            if (wheel.WheelCollider.Ground == null) continue;
            car.springs.TakeOver(wheel.placeId, car.Transform.PointToLocal(wheel.WheelCollider.Center), wheel.AdjustedSteerAngle);
            string corner = wheel.placeId[^2..];
            BackToSocket(wheel.placeId, hasRolled: true);
            BackToSocket($"hub {corner}", hasRolled: true);
            BackToSocket($"caliper assembly {corner}", hasRolled: false);
        }
        (Vector3 place, Quaternion turn) = car.springs.Offset;
        Quaternion standing = rotation * Quaternion.Conjugate(turn);
        car.Rb.Warp(position - Vector3.Transform(place, standing), standing);
    }

    void BackToSocket(string place, bool hasRolled)
    {
        if (car.Assembler?.GetCurrentPart(place) is not { Flags.IsInstalled: true } part) return;
        Quaternion rolled = part.Transform.Rotation;
        part.heldPart.SetInstalledPositionFor(part.Transform);
        if (hasRolled) part.Transform.Rotation = rolled;
    }
}
