namespace Kestrum;

/// <summary>A vinyl that the player has taken up: what it costs to press it on, and how it was before. Either all of that happens, or nothing.</summary>
public sealed class VinylInHand
{
    readonly GameWorld world;
    readonly DecalsManager vinyls;
    readonly string before;
    readonly string? font, firstWords;
    readonly StickySurface surface;
    readonly DecalSaveGlass? glass;

    public VinylInHand(GameWorld world, DecalsManager vinyls, bool isNew)
    {
        (this.world, this.vinyls, IsNew) = (world, vinyls, isNew);
        (before, firstWords, font) = (RecordText.Write(Held.Save), Held.Save.imageId, Held.Text?.fontId);
        (surface, glass) = (Held.Surface, Held.Glass);
    }

    public bool IsNew { get; }

    public bool HasChanged => IsNew || RecordText.Write(Held.Save) != before;

    /// <summary>Letters are cut for the player: he pays when there are new ones.</summary>
    public int Price => Held is { Text: { } text } vinyl && (IsNew || (firstWords, font) != (vinyl.Save.imageId, text.fontId)) ? world.economy.textVinylPrice : 0;

    Vinyl Held => vinyls.Edited!;

    /// <summary>It stays on the car. What he cannot pay for stays in his hand.</summary>
    public EPurchaseResult TryKeep()
    {
        if (!vinyls.Sticks()) return EPurchaseResult.Failed;
        if (!world.purse.TryPay(Price, RLM.Translate("vinyls_text"))) return EPurchaseResult.NotEnoughMoney;
        if (IsNew) world.happenings.Tell(What.VinylPlaced, Held.Save.imageId ?? "");
        vinyls.ConfirmEdited();
        return EPurchaseResult.Success;
    }

    /// <summary>It stays on the car, and another one like it is in his hand.</summary>
    public bool TryCopy()
    {
        if (Price > 0 || !vinyls.DuplicateCurrentDecal()) return false;
        if (IsNew) world.happenings.Tell(What.VinylPlaced, Held.Save.imageId ?? "");
        return true;
    }

    /// <summary>A new one is gone; one that stuck there before is as it was.</summary>
    public void Drop()
    {
        if (IsNew)
        {
            vinyls.StopAndDelete();
            return;
        }
        Revert();
        vinyls.ConfirmEdited();
    }

    /// <summary>As it was when he took it up.</summary>
    public void Revert()
    {
        var was = RecordText.Read<DecalSave>(before);
        vinyls.Return(surface, glass);
        vinyls.Change(save =>
        {
            save.Copy(was);
            save.animationsApplied.AddRange(was.animationsApplied);
            if (Held.Text is { } text) text.fontId = font;
        });
        vinyls.Edit(Held);
    }
}
