namespace Kestrum;

/// <summary>Lies round the bolt that comes next. While the wrench turns the one before it closes, and sits on the bolt at the moment to press. For whoever only looks it comes again.</summary>
public sealed class BoltRing : CanvasComponent, ILateFrame
{
    /// <summary>Of the bolt's head: when it begins to close, and once it sits there.</summary>
    const float Widest = 4.2f, Snug = 1.5f;

    /// <summary>In pixels: a small head wants to be found, too.</summary>
    const float LeastSize = 54;

    const float Missed = 0.3f, FlashSeconds = 0.28f, FlashGrows = 0.9f;

    [Authored] Image ring = null!, flash = null!;

    /// <summary>Too early, and at the moment to press.</summary>
    [Authored] Color waits, now;

    ScrewView? next;
    Wrench? wrench;
    Vector3 struck;
    float struckSize, flashes;
    bool isMissed;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void Show(Wrench? wrench)
    {
        this.wrench = wrench;
        flashes = 0;
    }

    /// <summary>Null when none is left.</summary>
    public void GoTo(ScrewView? bolt) => (next, isMissed) = (bolt, false);

    /// <summary>He has pressed, in time or not.</summary>
    public void Answer(bool isInTime)
    {
        isMissed = !isInTime;
        if (isInTime && next != null) (struck, struckSize, flashes) = (HeadOf(next), next.HeadRadius * next.Transform.WorldScale.X, FlashSeconds);
    }

    public void LateFrame(float seconds)
    {
        flashes = MathF.Max(flashes - seconds, 0);
        Place(flash, flashes > 0, struck, struckSize, Snug + FlashGrows * (1 - flashes / FlashSeconds), flashes / FlashSeconds);
        bool isShown = next is { isInstalled: false } && next.IsAlive() && wrench != null;
        float left = isShown ? Math.Clamp(-wrench!.SinceRound / MathF.Max(wrench.TurnSeconds, 0.01f), 0, 1) : 0;
        ring.Color = isShown && !isMissed && Swing.IsInTime(wrench!.SinceRound, wrench.TurnSeconds) ? now : waits;
        Place(ring, isShown, isShown ? HeadOf(next!) : default, isShown ? next!.HeadRadius * next.Transform.WorldScale.X : 0, float.Lerp(Snug, Widest, left), isMissed ? Missed : 1 - left / 2);
    }

    static Vector3 HeadOf(ScrewView bolt) => bolt.Transform.Position;

    void Place(Image image, bool isShown, Vector3 at, float radius, float heads, float alpha)
    {
        if (!isShown || Stage.Drawing.Camera is not { } camera || camera.ToScreen(at) is not { Z: > 0 } seen)
        {
            if (image.Object.Active) image.Object.Active = false;
            return;
        }
        if (!image.Object.Active) image.Object.Active = true;
        Vector3 beside = camera.ToScreen(at + camera.Transform.Right * radius);
        float scale = Rect.Canvas!.Scale, size = MathF.Max(2 * MathF.Abs(beside.X - seen.X) / scale, LeastSize / Snug) * heads;
        (image.Rect.Position, image.Rect.Size) = (new Vector2(seen.X, seen.Y) / scale, new Vector2(size));
        image.Color = image.Color with { A = alpha };
    }
}
