namespace Kestrum;

/// <summary>A thing whose pieces lie around it, put together by touching them.</summary>
public sealed class AssembledProp : Component
{
    public List<PropPartView> Parts = [];

    /// <summary>Appear when the last piece is in its place.</summary>
    public List<SceneObject> Rewards = [];

    /// <summary>Takes the item that lets the thing fall apart again.</summary>
    public GenericItemSlot? DoorSlot;
    public GenericHeldProp? doorProp;
    public PullLever? lever;

    /// <summary>The close view from which it is put together.</summary>
    public SceneObject VirtualCamera = null!;
    public bool DisableAfterAssembly;

    /// <summary>Somebody has asked for it. Until then nobody puts it together, and it would not count.</summary>
    [NotAuthored] public bool IsWanted { get; set; }

    public bool IsFullyAssembled() => Parts.TrueForAll(static part => part.IsInstalled);

    public void HighlightUninstalled()
    {
        foreach (PropPartView part in Parts) part.Highlight(!part.IsInstalled);
    }

    public void DisableAllHighlights()
    {
        foreach (PropPartView part in Parts) part.Highlight(false);
    }

    public void OnAssemblingComplete()
    {
        OpenDoorSlot();
        lever?.EnableLever();
        foreach (SceneObject reward in Rewards) reward.Active = true;
        if (!DisableAfterAssembly) return;
        foreach (PropPartView part in Parts) part.Object.Active = false;
    }

    /// <summary>As it was left on the day before.</summary>
    public void StandWhole()
    {
        foreach (PropPartView part in Parts) part.StandInPlace();
    }

    /// <summary>In pieces again, as on the first day.</summary>
    public void ResetProp()
    {
        lever?.ResetLever();
        if (DoorSlot != null && doorProp != null) DoorSlot.PlaceItem(doorProp, doorProp.prop);
        DoorSlot?.SetInteractable(false);
        foreach (PropPartView part in Parts) part.ResetPart();
    }

    public void OnLeverInteracted(PullLever pulled)
    {
        pulled.DisableLever();
        OpenDoorSlot();
    }

    public void OnDoorPlaced()
    {
        foreach (PropPartView part in Parts) part.SetForReassembly();
        lever?.DisableLever();
        DoorSlot?.SetInteractable(false);
    }

    protected override void OnCreated()
    {
        DoorSlot?.Highlight(false);
        DoorSlot?.OnPlaced += OnDoorPlaced;
        lever?.Interacted += OnLeverInteracted;
    }

    void OpenDoorSlot()
    {
        DoorSlot?.SetInteractable(true);
        DoorSlot?.Highlight(true);
    }
}
