namespace Kestrum;

/// <summary>Keeps apart what is said and offered at the borders of the screen, whatever canvas it is on and however many lines it has.</summary>
public sealed class Piles : Component, ILateFrame
{
    const float Gap = 12;

    readonly List<Piled> all = [];

    /// <summary>What is nearest to its border comes first.</summary>
    readonly List<Piled> seen = [];

    /// <summary>Before the markers, which keep clear of all of it.</summary>
    public override int FrameOrder => 1000;

    public void LateFrame(float seconds)
    {
        seen.Clear();
        foreach (Piled one in all)
            if (one.IsAlive() && one.Measure(Stage.Interface.ScreenSize.Y))
                Insert(one);
        for (int i = 0; i < seen.Count; i++)
        {
            for (int before = 0; before < i; before++)
                if (seen[i].MakeRoomFor(seen[before].Taken, Gap))
                    before = -1; // now it may lie over one that it was clear of
            seen[i].Move();
        }
    }

    protected override void OnStarted() => Stage.Scenes.FindAll(all, includeInactive: true);

    void Insert(Piled one)
    {
        int at = seen.Count;
        while (at > 0 && seen[at - 1].Distance > one.Distance) at--;
        seen.Insert(at, one);
    }
}
