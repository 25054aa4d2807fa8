/*
 * Shifts the rect once when touch input begins and back once when it ends.
 */
namespace Kestrum;

/// <summary>Steps aside while there are controls for thumbs.</summary>
[Needs<Rect>]
public sealed class ClearOfThumbs : Component, IEveryFrame
{
    [Authored] Vector2 by;

    bool isAside;

    void IEveryFrame.EveryFrame(float seconds)
    {
        bool now = Stage.Input.Device == InputDevice.Touch;
        if (now == isAside) return;
        isAside = now;
        // Relative, so a position set meanwhile is not lost.
        Object.Get<Rect>()!.Position += now ? by : -by;
    }
}
