/*
 * Turns the mouse into work on the bench's car. Each frame a ray finds what is touched, PointAt
 * moves the outline and the text to that part, and a click goes to Click, whose answer replaces
 * the text. Click puts a loose part on, turns one bolt of an installed part, or takes the part off
 * when no bolt is left to turn.
 */
namespace Kestrum;

/// <summary>The mouse at the bench: a click takes a part off or lets it fly home. Then each bolt wants one, on itself or anywhere on its part.</summary>
public sealed class BenchPointer : Component, IEveryFrame
{
    const float Reach = 14;
    const string Invitation = "Click a part of the car.";

    static readonly LayerMask touchable = LayerMask.Of(Layer.CarPart, Layer.CarBody, Layer.Bolt);

    /// <summary>
    /// Filled anew by each call of LooseBolts, so a result holds only until the next call, and
    /// Describe makes one for an installed part.
    /// </summary>
    readonly List<int> loose = [];

    public CarBench bench = null!;

    /// <summary>Says what is under the mouse, what a click does, and why something does not go.</summary>
    public Label told = null!;
    public Label progress = null!;

    MainCarPart? pointedAt;
    /// <summary>
    /// No real percentage, so that even 0 is written the first time.
    /// </summary>
    int shownPercent = -1;

    public void EveryFrame(float seconds)
    {
        if (bench.Car?.Assembler is not { } assembler) return;
        SceneObject? touched = FindTouched();
        ScrewView? bolt = touched?.Get<ScrewView>();
        // A bolt counts for the part above it in the tree, so pointing at a bolt outlines its
        // part.
        PointAt(assembler, touched?.GetUpwards<MainCarPart>());
        if (pointedAt != null && Stage.Input.WasPressed(Key.LeftButton)) told.Text = Click(assembler, pointedAt, bolt);
        ShowProgress((int)(assembler.Container.carData.progress * 100));
    }

    SceneObject? FindTouched()
    {
        // Over the interface nothing is touched, so a click on a button does not also reach the
        // part behind it.
        if (Stage.Interface.Pointers.Find(Stage.Input.Pointer) != null) return null;
        (Vector3 from, Vector3 way) = Stage.Drawing.Camera!.RayAt(Stage.Input.Pointer);
        return Stage.Physics.Ray(from, way, Reach, touchable, out Hit hit) ? hit.Object : null;
    }

    void PointAt(CarAssembler assembler, MainCarPart? part)
    {
        if (part == pointedAt) return;
        // The part that was left may have been destroyed meanwhile.
        if (pointedAt.IsAlive()) pointedAt.ForceOutlineOff();
        part?.ForceOutlineOn();
        pointedAt = part;
        told.Text = part == null ? Invitation : Describe(assembler, part);
    }

    void ShowProgress(int percent)
    {
        if (percent == shownPercent) return;
        shownPercent = percent;
        progress.Text = $"{percent} %";
    }

    /// <summary>Returns what there is to say.</summary>
    string Click(CarAssembler assembler, MainCarPart part, ScrewView? bolt)
    {
        if (!part.Flags.IsInstalled) return PutOn(assembler, part);
        // A part with four loose bolts takes four clicks, and the fifth takes it off.
        if (LooseBolts(assembler, part) is not [var next, ..]) return TakeOff(assembler, part);
        ScrewView[] bolts = ((CarPartWithScrews)part).Screws;
        // A loose bolt under the mouse is turned itself; anywhere else on the part, the first
        // loose one is. The numbers in loose are places in Screws.
        assembler.Bolts.ScrewBolt(part, bolt is { isInstalled: false } ? bolt : bolts[next], true);
        return Describe(assembler, part);
    }

    string PutOn(CarAssembler assembler, MainCarPart part)
    {
        assembler.SetHeldPart(part);
        bool fits = part.Flags.IsMusic ? assembler.Music.TryInstallMusicHeldPart(part, ignoreRequirements: true) : assembler.TryInstallHeldPart(part);
        // Made into text right after the attempt, before the held part is reset.
        string missing = Names(assembler.Container.MustInstallList);
        assembler.OnResetHeldPart(part);
        // A refusal that names no missing place is told as waiting for the engine.
        if (!fits) return $"{Name(part)} has to wait for: {(missing == "" ? "the engine" : missing)}";
        (part as CarPartWithScrews)?.SetScrewsHighlighted(LooseBolts(assembler, part));
        return Describe(assembler, part);
    }

    string TakeOff(CarAssembler assembler, MainCarPart part)
    {
        // A refused removal changes nothing here and names the places that must come off first.
        if (!assembler.TryUninstall(part)) return $"{Name(part)} still carries: {Names(assembler.Container.MustRemoveList)}";
        assembler.Looks.PlaceAsDetached(part, kinematic: false);
        return Describe(assembler, part);
    }

    string Describe(CarAssembler assembler, MainCarPart part) => !part.Flags.IsInstalled ? $"{Name(part)}: a click puts it on"
        : LooseBolts(assembler, part).Count is > 0 and var count ? $"{Name(part)}: {count} {(count == 1 ? "bolt" : "bolts")} to turn"
        : $"{Name(part)}: a click takes it off";

    List<int> LooseBolts(CarAssembler assembler, MainCarPart part)
    {
        loose.Clear();
        assembler.Bolts.GetUnscrewedBolts(part.ID, loose);
        return loose;
    }

    static string Name(MainCarPart part) => RLM.Translate(part.nameId);
    static string Names(List<string> places) => string.Join(", ", places.Select(RLM.Translate));
}
