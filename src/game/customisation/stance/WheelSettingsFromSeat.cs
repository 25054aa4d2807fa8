/*
 * Checks each frame whether the car stands with its engine running, and from that shows an offer,
 * opens the wheel settings on a press or closes them. Open hides other screens, takes the player's
 * attention and sets up a camera; Close undoes this. hasDriven lives on between frames, so nothing
 * is offered until the car has gone above 15 km/h in this sitting.
 */
namespace Kestrum;

/// <summary>A driver who has stopped may set his wheels from his seat, and feels it with the next meter.</summary>
public sealed class WheelSettingsFromSeat : Component, IEveryFrame
{
    const float Stands = 2, Drives = 15; // km/h

    [Handed] readonly GameWorld world = null!;

    public SceneObject offer = null!, page = null!;
    public WheelSettingsUI panel = null!;
    public StatsUIUpdater owned = null!;

    readonly WheelView view = new();
    readonly HiddenScreens instruments = new();
    readonly LookFromOutside look = new();
    bool hasDriven;
    SeatDisplay? display;

    PlayerController? Player => world.player;

    public void Open()
    {
        if (Player is not { car: { } car } player) return;
        instruments.Hide(except: Object.GetUpwards<Canvas>());
        page.Active = true;
        panel.Init(car);
        owned.Init(world);
        player.attention.Take(this, Holds.Everything);
        view.Show(car, glides: !look.Begin(player, world.seatedPlayer));
    }

    public void Close()
    {
        // EveryFrame comes here in each frame the car does not stand, so with no page open nothing
        // may be shown or given back.
        if (!page.Active) return;
        page.Active = false;
        instruments.Show();
        view.Hide();
        look.End();
        Player?.attention.GiveBack(this);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        bool stands = Player is { state.flags.IsInCar: true, car: { IsDriving: true, State.engineRunning: true } car } && MathF.Abs(car.Quorv.speed) < Stands, isOpen = page.Active;
        // Leaving the seat forgets the drive, slowing down does not: after 20 km/h, a stop at 0
        // still counts as driven.
        if (Player is not { state.flags.IsInCar: true, car: { } driven }) hasDriven = false;
        else if (MathF.Abs(driven.Quorv.speed) > Drives) hasDriven = true;
        // Who is stuck is offered the way back in its place.
        bool offers = stands && hasDriven && !isOpen && Player!.car!.Quorv.throttleInput_P < 0.1f && Player.car.Transform.Up.Y > 0.9f && Player.attention.IsFree(Holds.Mouse) && !WorldState.HasSomethingToSee;
        if (!display.IsAlive()) display = Stage.Scenes.FindFirst<SeatDisplay>();
        bool isSeen = offers && display is { ShowsAll: true };
        if (offer.Active != isSeen) offer.Active = isSeen;
        // The && binds first: P alone, or the bumper while the stick is held.
        bool isAsked = Stage.Input.WasPressed(Key.P) || Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.RightBumper);
        if (!stands) Close();
        else if (isAsked && isOpen) Close();
        else if (isAsked && offers) Open();
    }

    protected override void OnDisabled() => Close();
}
