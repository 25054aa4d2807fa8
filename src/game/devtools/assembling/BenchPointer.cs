namespace Kestrum;

/// <summary>Takes the part under the pointer off the bench's car, or puts it on, bolts and all; turns the view with the right button.</summary>
public sealed class BenchPointer : Component, IEveryFrame
{
    const float Reach = 12, DegreesPerPixel = 0.2f, SecondsForInstalling = 0.5f, SecondsPerBolt = 0.12f;

    static readonly LayerMask parts = LayerMask.Of(Layer.CarPart, Layer.CarBody);

    public CarBench bench = null!;
    public Camera view = null!;

    /// <summary>Says what happened, and why something does not go.</summary>
    public Label told = null!;

    MainCarPart? pointedAt;

    public void EveryFrame(float seconds)
    {
        if (bench.Car is not { } car) return;
        if (Stage.Input.IsHeld(Key.RightButton)) Turn(Stage.Input.PointerMove * DegreesPerPixel);
        PointAt(FindPart());
        if (pointedAt != null && Stage.Input.WasPressed(Key.LeftButton)) Toggle(car.Assembler!, pointedAt);
    }

    void Turn(Vector2 move) => view.Transform.LocalAngles += new Vector3(-move.Y, move.X, 0);

    MainCarPart? FindPart()
    {
        (Vector3 from, Vector3 way) = view.RayAt(Stage.Input.Pointer);
        return Stage.Physics.Ray(from, way, Reach, parts, out Hit hit) ? hit.Object.Get<MainCarPart>() : null;
    }

    void PointAt(MainCarPart? part)
    {
        if (part == pointedAt) return;
        if (pointedAt.IsAlive()) pointedAt.ForceOutlineOff();
        part?.ForceOutlineOn();
        pointedAt = part;
        if (part != null) told.Text = RLM.Translate(part.nameId);
    }

    void Toggle(CarAssembler assembler, MainCarPart part)
    {
        if (part.Flags.IsInstalled) TakeOff(assembler, part);
        else PutOn(assembler, part);
    }

    void TakeOff(CarAssembler assembler, MainCarPart part)
    {
        if (assembler.TryUninstall(part)) assembler.PlaceAsDetached(part, kinematic: false);
        else told.Text = $"{RLM.Translate(part.nameId)} ← {Names(assembler.Container.MustRemoveList)}";
    }

    void PutOn(CarAssembler assembler, MainCarPart part)
    {
        assembler.SetHeldPart(part);
        bool fits = part.Flags.IsMusic ? assembler.TryInstallMusicHeldPart(part, ignoreRequirements: true) : assembler.TryInstallHeldPart(part);
        if (fits) StartRoutine(TurnBolts(assembler, part));
        else told.Text = $"{Names(assembler.Container.MustInstallList)} → {RLM.Translate(part.nameId)}";
        assembler.OnResetHeldPart(part);
    }

    static IEnumerator<Wait> TurnBolts(CarAssembler assembler, MainCarPart part)
    {
        yield return Wait.Seconds(SecondsForInstalling);
        var loose = new List<int>();
        assembler.GetUnscrewedBolts(part.ID, loose);
        foreach (int bolt in loose)
        {
            if (!part.Flags.IsInstalled) yield break;
            assembler.ScrewBolt(part, ((CarPartWithScrews)part).Screws[bolt], true);
            yield return Wait.Seconds(SecondsPerBolt);
        }
    }

    static string Names(List<string> places) => string.Join(", ", places.Select(RLM.Translate));
}
