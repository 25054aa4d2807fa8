namespace Kestrum;

/// <summary>Pairs: in front, then behind.</summary>
public enum EStance { HeightFront, HeightRear, CamberFront, CamberRear, OffsetFront, OffsetRear }

/// <summary>How a car stands on its wheels. Each value runs from 0 to 1; it is seen and felt at once, and saved with the car.</summary>
public sealed class Stance(CarView car)
{
    /// <summary>So near to the other one of its pair, a value becomes the same; less than a key moves it.</summary>
    const float Snaps = 0.045f;

    CarData Data => car.carData!;

    /// <summary>The wheels that one sees turn less, so that wide ones stay clear of the fenders.</summary>
    public bool TurnsLess
    {
        get => Data.limitsShownSteering;
        set => Data.limitsShownSteering = car.Wheels.doLimitSteeringAngle = value;
    }

    public float Get(EStance value) => ShareOf(Saved(value), RangeOf(value));

    /// <returns>What it became.</returns>
    public float Set(EStance value, float share)
    {
        float other = Get(value ^ (EStance)1);
        if (MathF.Abs(share - other) <= Snaps) share = other;
        Vector2 range = RangeOf(value);
        Saved(value) = float.Lerp(range.X, range.Y, Math.Clamp(share, 0, 1));
        car.Wheels.AdjustWheelColliders();
        return share;
    }

    /// <summary>In the unit that its label names: centimeters more or less than as made, or degrees.</summary>
    public float Shown(EStance value) => value switch
    {
        EStance.CamberFront or EStance.CamberRear => Saved(value),
        EStance.HeightFront or EStance.HeightRear => (Get(value) - 0.5f) * MathF.Abs(Length(RangeOf(value))) * 100,
        _ => Get(value) * Length(RangeOf(value)) * 100,
    };

    public void ResetToDefault()
    {
        foreach (EStance value in Enum.GetValues<EStance>())
            Saved(value) = value is EStance.HeightFront or EStance.HeightRear ? float.Lerp(RangeOf(value).X, RangeOf(value).Y, 0.5f) : RangeOf(value).X;
        car.Wheels.AdjustWheelColliders();
    }

    ref float Saved(EStance value)
    {
        switch (value)
        {
            case EStance.HeightFront: return ref Data.frontSuspensionY;
            case EStance.HeightRear: return ref Data.rearSuspensionY;
            case EStance.CamberFront: return ref Data.camberF;
            case EStance.CamberRear: return ref Data.camberR;
            case EStance.OffsetFront: return ref Data.frontOffsetX;
            default: return ref Data.rearOffsetX;
        }
    }

    /// <summary>From the slider's left end to its right one. The higher a wheel sits, the lower the car.</summary>
    Vector2 RangeOf(EStance value) => value switch
    {
        EStance.HeightFront => new Vector2(car.Wheels.minMaxSuspensionY.Y, car.Wheels.minMaxSuspensionY.X),
        EStance.HeightRear => new Vector2(car.Wheels.otherMinMaxSusppensionY.Y, car.Wheels.otherMinMaxSusppensionY.X),
        EStance.CamberFront or EStance.CamberRear => new Vector2(0, CarWheels.MostCamber),
        EStance.OffsetFront => car.Wheels.frontOffsets,
        _ => car.Wheels.rearOffsets,
    };

    static float Length(Vector2 range) => range.Y - range.X;
    static float ShareOf(float value, Vector2 range) => Length(range) == 0 ? 0 : Math.Clamp((value - range.X) / Length(range), 0, 1);
}
