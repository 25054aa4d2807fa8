/*
 * Ask shows the object, takes the player's attention and pauses the clock; either button leads to
 * Close, and switching the object off gives both back in OnDisabled.
 */
namespace Kestrum;

/// <summary>Asks before something is given up. The game waits for the answer.</summary>
public class LeaveQuestion : Component
{
    [Handed] readonly IWithAttention world = null!;
    public MyButton goOn = null!, giveUp = null!;

    public void Ask(Action whenGivenUp)
    {
        // While one question is open, another is dropped along with its whenGivenUp.
        if (Object.Active) return;
        Object.Active = true;
        world.attention?.Take(this, Holds.Everything);
        Stage.Clock.Pause(this);
        goOn.OverrideMainCallback(Close);
        giveUp.OverrideMainCallback(() =>
        {
            Close();
            whenGivenUp();
        });
    }

    public void Close() => Object.Active = false;

    protected override void OnDisabled()
    {
        Stage.Clock.GoOn(this);
        world.attention?.GiveBack(this);
    }
}
