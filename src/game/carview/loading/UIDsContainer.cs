/*
 * Keeps the parts of one place and, whenever another part becomes current, moves the fixtures that
 * hang on the other parts over to it.
 */
namespace Kestrum;

/// <summary>The parts for one place of a car, by their uid.</summary>
public sealed class UIDsContainer : PartsContainer<MainCarPart>
{
    public UIDsContainer() { }
    public UIDsContainer(string partUId, MainCarPart part) => AddAndSetCurrentIfNull(partUId, part);

    public void ForceSetCurrent(MainCarPart part, bool hideCurrent)
    {
        if (current != part)
        {
            if (hideCurrent) current?.Object.Active = false;
            allObjs[part.ID] = part;
            current = part;
        }
        part.Object.Active = true;
    }

    protected override void OnTaken(MainCarPart part)
    {
        foreach (MainCarPart other in allObjs.Values)
        {
            if (other == part) continue;
            // From the last child to the first, so that one which leaves the list as it moves does
            // not make the loop skip another.
            for (int i = other.Object.Children.Count - 1; i >= 0; i--) other.Object.Children[i].Get<PlaceFixture>()?.MoveTo(part.Object);
        }
    }
}
