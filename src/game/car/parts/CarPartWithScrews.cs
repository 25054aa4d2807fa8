namespace Kestrum;

/// <summary>A part held by bolts: it counts only once all of them are tight. The assembler knows which are; this shows it.</summary>
public class CarPartWithScrews : MainCarPart
{
    public ScrewView[] Screws { get; set; } = [];

    public int ScrewsCount => Screws.Length;

    public bool HasAnyUnsetScrews() => !GetState();

    /// <summary>Whether all are tight; true for a part without bolts.</summary>
    public bool GetState() => Array.TrueForAll(Screws, static screw => screw.isInstalled);

    /// <summary>As mechanics do it, across and across: the one farthest from what has just been tightened. Null when none is left.</summary>
    public ScrewView? NextAfter(ScrewView? last)
    {
        (ScrewView? next, float farthest) = (null, -1);
        foreach (ScrewView screw in Screws)
        {
            if (screw.isInstalled) continue;
            float away = last == null ? 0 : Vector3.DistanceSquared(screw.Transform.LocalPosition, last.Transform.LocalPosition);
            // Two opposite ones are never quite as far; it takes the first.
            if (away > farthest * 1.01f) (next, farthest) = (screw, away);
        }
        return next;
    }

    /// <summary>Offers the loose ones to the wrench.</summary>
    public void SetScrewsHighlighted(ICollection<int> unscrewedBoltIndexes)
    {
        foreach (ScrewView screw in Screws)
        {
            if (unscrewedBoltIndexes.Contains(screw.screwIndex)) screw.Offer();
            else screw.SetScrewedState();
        }
    }

    public void DisableScrewingMode()
    {
        foreach (ScrewView screw in Screws) screw.LeaveAlone();
    }

    public void SetScrewsSavedState(CarPartData state)
    {
        if (state.screwsStates.Count != ScrewsCount)
        {
            Clog.LogError($"scrCount != state.screwsStates.Count! {ScrewsCount}, states: {state.screwsStates.Count}");
            return;
        }
        foreach (ScrewState saved in state.screwsStates)
        {
            if (saved.index < 0 || saved.index >= ScrewsCount) continue;
            if (saved.installed) Screws[saved.index].SetScrewedState();
            else Screws[saved.index].SetUnscrewedState();
        }
    }

    public void SetAllScrewsInstalled()
    {
        foreach (ScrewView screw in Screws) screw.SetScrewedState();
    }

    public void SetAllScrewsUninstalled()
    {
        foreach (ScrewView screw in Screws) screw.SetUnscrewedState();
    }

    public void PutScrewsAway()
    {
        foreach (ScrewView screw in Screws) screw.PutAway();
    }

    public void SetScrewColliders(bool state)
    {
        foreach (ScrewView screw in Screws) screw.SetCollider(state && !screw.isInstalled);
    }
}

/// <summary>A wheel: it goes onto the balancer before it goes onto a car.</summary>
public sealed class WheelCarPart : CarPartWithScrews;
