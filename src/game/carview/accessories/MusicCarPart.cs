/*
 * Once the base class has set itself up, Init marks the part as music and sets the multi-socket
 * flag from its type: true for DoorDynamic, false for the rest.
 */
namespace Kestrum;

public enum EMusicPartType { None = -1, Main, Amp, Controls, DoorDynamic }

/// <summary>A part of the car's radio.</summary>
public sealed class MusicCarPart : CarPartWithScrews
{
    public EMusicPartType musicPartType;

    [NotAuthored] public MultisocketPartData? MultisocketData;

    public override MultisocketPartData? GetMultisocketData() => MultisocketData;
    public override void SetMultisocketData(MultisocketPartData? data) => MultisocketData = data;

    public override void Init()
    {
        base.Init();
        (Flags.IsMusic, Flags.IsMultiSocket) = (true, musicPartType == EMusicPartType.DoorDynamic);
    }
}
