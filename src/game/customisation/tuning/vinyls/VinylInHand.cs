namespace Kestrum;

/// <summary>A vinyl that the player has taken up: what it costs to press it on, and how it was before. Either all of that happens, or nothing.</summary>
public sealed class VinylInHand
{
    readonly GameWorld world;
    readonly DecalsManager decals;
    readonly string before;
    readonly string? font;

    public VinylInHand(GameWorld world, DecalsManager decals, bool isNew)
    {
        (this.world, this.decals, IsNew) = (world, decals, isNew);
        (before, FirstWords, font) = (RecordText.Write(Decal.Save), Decal.Save.imageId, Decal.Text?.fontId);
    }

    public bool IsNew { get; }

    /// <summary>What stood there when he took it up.</summary>
    public string? FirstWords { get; }
    public bool HasChanged => IsNew || RecordText.Write(Decal.Save) != before;

    /// <summary>Letters are cut for the player: he pays when there are new ones.</summary>
    public int Price => Decal is { Text: { } text } vinyl && (IsNew || (FirstWords, font) != (vinyl.Save.imageId, text.fontId)) ? world.economy.textVinylPrice : 0;

    Vinyl Decal => decals.Edited!;

    /// <summary>It stays on the car. What he cannot pay for stays in his hand.</summary>
    public EPurchaseResult TryKeep()
    {
        if (!decals.Sticks()) return EPurchaseResult.Failed;
        if (!world.purse.TryPay(Price)) return EPurchaseResult.NotEnoughMoney;
        if (IsNew) world.happenings.Tell(What.VinylPlaced, Decal.Save.imageId ?? "");
        decals.ConfirmEdited();
        return EPurchaseResult.Success;
    }

    /// <summary>A new one is gone; one that stuck there before is as it was.</summary>
    public void Drop()
    {
        if (IsNew)
        {
            decals.StopAndDelete();
            return;
        }
        Revert();
        decals.ConfirmEdited();
    }

    /// <summary>As it was when he took it up.</summary>
    public void Revert()
    {
        var was = RecordText.Read<DecalSave>(before);
        decals.Change(save =>
        {
            save.Copy(was);
            save.animationsApplied.AddRange(was.animationsApplied);
            if (Decal.Text is { } text) text.fontId = font;
        });
    }
}
