using Raylib_cs;

namespace Kestrum.Platform;

/// <summary>
/// Finds clicks that began and ended while nobody looked. The window library only keeps how a mouse button ended up; but each of its turns
/// also overwrites a finger of the same number. So a finger is put down before looking, and is gone after a click.
/// </summary>
sealed class ShortClicks
{
    const uint FingerUp = 14, FingerDown = 15; // of the window library's recorded events

    static readonly Key[] buttons = [Key.LeftButton, Key.RightButton, Key.MiddleButton];

    readonly bool[] wasUp = new bool[buttons.Length];

    /// <summary>Right before the window library looks.</summary>
    public void Prepare()
    {
        for (int i = 0; i < buttons.Length; i++)
            if (wasUp[i] = !Raylib.IsMouseButtonDown((MouseButton)i))
                Put(FingerDown, i);
    }

    /// <summary>Right after it, before anybody asks for the buttons. A touch screen moves the mouse, so that a tap is a click, too.</summary>
    public void Report(Input input)
    {
        for (int i = 0; i < buttons.Length; i++)
        {
            if (!wasUp[i]) continue;
            if (Raylib.IsMouseButtonDown((MouseButton)i)) Put(FingerUp, i);
            else
            {
                input.Report(buttons[i], true); // that it is up again is seen like any other release
                if (i == 0 && input.HasTouchScreen) input.ReportTouch(0, input.Pointer, true);
            }
        }
    }

    static unsafe void Put(uint what, int finger)
    {
        var put = new AutomationEvent { Type = what };
        put.Params[0] = finger;
        Raylib.PlayAutomationEvent(put);
    }
}
