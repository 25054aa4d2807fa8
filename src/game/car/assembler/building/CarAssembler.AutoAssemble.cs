namespace Kestrum;

/// <summary>Building without hands: a gift of parts, a cheat, or the whole car flying together.</summary>
public sealed partial class CarAssembler
{
    /// <summary>At once.</summary>
    public void AssembleNextPart() => AssembleNext(1, animate: false);

    /// <summary>Nobody is told of them one by one.</summary>
    public void AssembleNextNParts(int count) => AssembleNext(Math.Max(count, 1), animate: true);

    /// <summary>
    /// Everything counts as built from the first moment; then one part after the other flies to its place. Times are in
    /// seconds: between two starts, and of each flight.
    /// </summary>
    public IEnumerator<Wait> AnimatedAssembleFull(float partDelay, float partMoveTime)
    {
        yield return Wait.Frame;
        SetDataAsAssembled();
        SetEngineAttachedView();
        OnFullAssembled?.Invoke();
        yield return Wait.Frame;

        int flying = 0;
        foreach (string place in Container.WholeSequenceOfParts.Union(Container.allCarParts.Keys).ToArray())
        {
            if (GetCurrentPart(place) is not { Flags: { IsInstalled: false, IsAnimatingAssemble: false } } part) continue;
            part.Object.Active = true;
            part.StartRoutine(FlyIn(part, partDelay * flying++, partMoveTime));
            if (flying % 8 == 0) yield return Wait.Frame;
        }
        yield return Wait.Seconds(partMoveTime + partDelay * flying);
        yield return Wait.Frame;

        RefreshBreakoffCarParts();
        UpdateStateAndProgress();
    }

    static IEnumerator<Wait> FlyIn(MainCarPart part, float delay, float seconds)
    {
        part.Flags.IsAnimatingAssemble = true;
        yield return Wait.Seconds(delay);
        part.PrepareInstalledState();
        (Vector3 position, Quaternion rotation) = (part.Transform.Position, part.Transform.Rotation);
        for (float t = 0; t < 1; t += part.Stage.Clock.FrameSeconds / seconds)
        {
            // What it hangs on may still be flying itself.
            float share = Ease.InOutSine.At(t);
            part.Transform.SetPose(Vector3.Lerp(position, part.heldPart.GetWorldInstalledPosition(), share), Quaternion.Slerp(rotation, part.heldPart.GetWorldInstalledRotation(), share));
            yield return Wait.Frame;
        }
        SetPartInstalled(part, assembled: true);
    }

    void AssembleNext(int count, bool animate)
    {
        foreach (string place in Container.partsConfig.sequence)
        {
            if (count == 0) break;
            if (IsInstalledPlaceId(place) || GetCurrentPart(place) is not { } part) continue;
            if (part == Container.PlayerHeldHeldPart)
            {
                Container.PlayerHeldHeldPart = null;
                world.player?.ForceDropCarPart();
            }
            part.Object.Active = true;
            CarPartData data = SetInstalled(place, part.ID);
            data.SetAllScrewsDown();
            CheckAssembledData(data);
            UpdateCarPartToState(part, data, setDetachedPosition: false, animate);
            count--;
        }
        UpdateStateAndProgress();
    }
}
