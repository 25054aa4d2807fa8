namespace Kestrum;

/// <summary>Asks whoever goes to the door before the car is finished. The clock waits.</summary>
public sealed class OrderLeaveUI : Component
{
    [Authored] MyButton goOn = null!, giveUp = null!;

    public void Ask(Action whenGivenUp)
    {
        if (Object.Active) return;
        Object.Active = true;
        GameWorld.Self.attention?.Take(this, Holds.Everything);
        goOn.OverrideMainCallback(Close);
        giveUp.OverrideMainCallback(() =>
        {
            Close();
            whenGivenUp();
        });
    }

    public void Close()
    {
        Object.Active = false;
        GameWorld.Self.attention?.GiveBack(this);
    }
}
