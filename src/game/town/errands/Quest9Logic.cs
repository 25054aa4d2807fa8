namespace Kestrum;

/// <summary>Signal lamps for the captain, who walks on to the lighthouse with the first of them.</summary>
public sealed class Quest9Logic : DeliveryLogic
{
    public Transform npcPoint2 = null!;

    (Vector3, Quaternion)? usualPlace;

    protected override void OnStep()
    {
        if (Cluster == 0 || npc is not { } captain) return;
        usualPlace ??= (captain.Transform.Position, captain.Transform.Rotation);
        captain.Transform.SetPose(npcPoint2.Position, npcPoint2.Rotation);
    }

    /// <summary>When the lamps burn or nobody wants them any longer, he goes back to his pier.</summary>
    protected override void OnDisabled()
    {
        if (usualPlace is var (place, turn) && npc is { } captain) captain.Transform.SetPose(place, turn);
        usualPlace = null;
    }
}
