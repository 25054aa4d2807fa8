/*
 * Moves one piece between the pose it had on creation and installPos, and remembers whether it
 * counts as placed. StateInteractiveProp starts the flights, and AssembledProp reads IsInstalled
 * to tell when the whole is done. After SetForReassembly the same touch flies the piece back to
 * where it lay, and it counts as installed there too.
 */
namespace Kestrum;

/// <summary>One piece of a thing that lies about in pieces.</summary>
public sealed class PropPartView : Component
{
    const float FlySeconds = 0.35f;

    /// <summary>Where it belongs.</summary>
    public Transform? installPos;
    public HighlightEffect? highlightEffect;

    Vector3 originalPos;
    Quaternion originalRotation;

    [NotAuthored] public bool IsInstalled { get; private set; }

    /// <summary>The next touch takes it back to where it lay.</summary>
    [NotAuthored] public bool isAssemblingBack { get; private set; }

    public void Highlight(bool value) => highlightEffect?.highlighted = value;

    public void PlayInstallAnimation()
    {
        if (installPos == null || IsInstalled) return;
        // Set before the flight ends: a second touch does nothing, and the last piece completes
        // the thing while still in the air.
        IsInstalled = true;
        Highlight(false);
        if (isAssemblingBack) FlyTo(originalPos, originalRotation);
        else FlyTo(installPos.Position, installPos.Rotation);
    }

    /// <summary>While nobody looks.</summary>
    public void StandInPlace()
    {
        if (installPos == null) return;
        IsInstalled = true;
        // A flight still under way would carry the piece off the pose set next.
        Stage.Tweens.Kill(Object);
        Transform.SetPose(installPos.Position, installPos.Rotation);
    }

    public void SetForReassembly()
    {
        Object.Active = true;
        (IsInstalled, isAssemblingBack) = (false, true);
    }

    public void ResetPart()
    {
        (IsInstalled, isAssemblingBack) = (false, false);
        Highlight(false);
        FlyTo(originalPos, originalRotation);
    }

    protected override void OnCreated() => (originalPos, originalRotation) = (Transform.Position, Transform.Rotation);

    void FlyTo(Vector3 position, Quaternion rotation)
    {
        Stage.Tweens.Kill(Object);
        Transform.MoveTo(position, FlySeconds);
        Transform.TurnTo(rotation, FlySeconds);
    }
}
