namespace Kestrum;

/// <summary>Leads back to what the player's car has lost on the way: a sign hangs over the nearest part, and it gleams on the ground.</summary>
[Needs<QuestPin>]
public sealed class LostPartPin : CanvasComponent, ILateFrame
{
    const float OnTheRoad = 20, TurnsBack = 80, Farthest = 300, OverPart = 0.9f; // metres
    const float BetweenLooks = 0.25f, BetweenGleams = 1.2f, Gleams = 0.55f; // seconds

    [Handed] readonly GameWorld world = null!;
    [MainField] public Sprite icon = null!;

    /// <summary>Of the line that it gleams with.</summary>
    public Color gleam;
    public float gleamWidth = 5;

    readonly List<ClearOfMarkers> panels = [];
    MainCarPart? lost;
    Outline? line;
    float untilLook;

    QuestPin pin => field ??= Object.Get<QuestPin>()!;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void LateFrame(float seconds)
    {
        if ((untilLook -= seconds) <= 0)
        {
            untilLook = BetweenLooks;
            Follow(FindNearest());
        }
        bool isSeen = lost != null && lost.IsAlive() && Stage.Drawing.Camera != null && !WorldState.IsDialogue && !WorldState.HasSomethingToSee && world.player?.state.entLookAt != lost;
        line?.Enabled = isSeen && Stage.Clock.Seconds % BetweenGleams < Gleams;
        // Who drives on leaves it to Benno, and is not called back all the way.
        if (isSeen) pin.Show(Stage.Drawing.Camera!, panels, lost!.Transform.Position + OverPart * Vector3.UnitY, icon, lost.nameId, waitsAtBorder: pin.Away < TurnsBack);
        else pin.Hide();
    }

    protected override void OnStarted() => pin.FindPanels(panels);
    protected override void OnDisabled() => Follow(null);

    void Follow(MainCarPart? part)
    {
        if (part == lost) return;
        // A line that somebody else has drawn round it since is his.
        if (line.IsAlive() && world.player?.state.entLookAt != lost) line.Enabled = false;
        (lost, line) = (part, part?.Object.GetOrAdd<Outline>());
        if (line != null) (line.Color, line.Width, line.ThroughWalls) = (gleam, gleamWidth, false);
    }

    /// <summary>What lies at home Benno has fetched already.</summary>
    MainCarPart? FindNearest()
    {
        if (world is not { player: { IsInWorkshop: false } player, mainCarView: { State.isInsideGarage: false, Assembler: { } assembler }, assemblingScene.carSpawnPoint: { } home }) return null;
        MainCarPart? nearest = null;
        float least = Farthest * Farthest;
        foreach (UIDsContainer parts in assembler.Container.allCarParts.Values)
        {
            if (parts.current is not { Flags: { IsInstalled: false, IsHeld: false }, Object: { ActiveInTree: true, Parent: null, Layer: Layer.BrokenPart } } part) continue;
            float away = (part.Transform.Position - player.Transform.Position).XZDistance2();
            if (away >= least || (part.Transform.Position - home.Position).XZDistance2() < OnTheRoad * OnTheRoad) continue;
            (nearest, least) = (part, away);
        }
        return nearest;
    }
}
