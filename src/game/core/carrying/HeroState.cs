namespace Kestrum;

/// <summary>What a person does, looks at and holds. Nothing of it is saved.</summary>
public class HeroState
{
    public Vector3 moveDir;
    public Hit groundHit;
    public float moveSpeed01, targetSpeed, currentSpeed;
    public HeroFlags flags;

    /// <summary>To what he looks at; the largest number there is when that is nothing.</summary>
    public float DistanceToCastedObject;

    /// <summary>Which kind of door or of part stand he looks at, for the icon.</summary>
    public int lookAtDoorType;

    /// <summary>0 is the driver's.</summary>
    public int seatIndex;

    // What must be worked out again.
    public bool lookAtDirty, lookDistanceDirty, heldItemDirty, commandsDirty, forceDefineCommands;

    /// <summary>The player opened or closed a door; whoever waited for that clears it.</summary>
    public bool didOpenClose;
    public Entity? entLookAt, entHeldMain, entHeldAlt;

    /// <summary>Empty hands weigh nothing, however they came to be empty.</summary>
    public float HeldWeight => entHeldMain.IsAlive() ? entHeldMain.weight : 0;
}
