namespace Kestrum;

/// <summary>What a step of a quest can ask for, and what the ids of the objective mean then.</summary>
public enum EObjective
{
    /// <summary>targetId: the thing's uid.</summary>
    PickupItem,

    /// <summary>targetId: the person's uid; target2Id: the thing's name id; targetNum: how many.</summary>
    GiveItemToNpc,

    /// <summary>targetId: the launcher's name.</summary>
    WinRace,

    /// <summary>targetId: the person's name id.</summary>
    TalkToNpc,

    /// <summary>targetId: the person's name id. Nobody reports it: a talk that pays does.</summary>
    SubmitToNpc,

    /// <summary>targetId: the trailer's name.</summary>
    StartTowing,

    /// <summary>targetId: the trailer's name; target2Id: the tow place's uid.</summary>
    TowToPlace,

    /// <summary>targetId: the lever's uid.</summary>
    InteractWith,
    Disassemble,

    /// <summary>targetId: the thing's name id; targetNum: how many.</summary>
    HasItemsInTrunk,

    /// <summary>targetId: the launcher's name.</summary>
    EnterRace,

    /// <summary>targetId: the place marker's name; target2Id, for who must not come with empty hands: the name id of what he brings there, as much of it as there is.</summary>
    DriveToPlace,

    /// <summary>targetId: the thing's name id; target2Id: the slot's uid.</summary>
    PlaceItemToSlot,
}
