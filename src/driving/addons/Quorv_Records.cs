namespace Kestrum;

/// <summary>All drives that were recorded since the game began.</summary>
public sealed class Quorv_Records : Asset
{
    const string File = "vehicle/records";

    [NotAuthored] public readonly List<RecordedClip> records = [];

    public static Quorv_Records Instance => Stage.Current.Content.Asset<Quorv_Records>(File);
}

/// <summary>A drive, step by step.</summary>
public sealed record RecordedClip(string recordName, VehicleInput[] inputs, VehicleTransform[] transforms, VehicleVelocity[] rigids);

/// <summary>What the driver did, after all help.</summary>
public readonly record struct VehicleInput(
    float throttleInput, float brakeInput, float steerInput, float handbrakeInput, float clutchInput, float nosInput,
    int direction, int currentGear, bool changingGear,
    bool lowBeamHeadLightsOn, bool highBeamHeadLightsOn, bool indicatorsLeft, bool indicatorsRight, bool indicatorsAll);

public readonly record struct VehicleTransform(Vector3 position, Quaternion rotation);
public readonly record struct VehicleVelocity(Vector3 velocity, Vector3 angularVelocity);
