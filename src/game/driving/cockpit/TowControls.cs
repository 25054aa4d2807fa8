/*
 * Each frame this looks at the hitch of the car being driven, shows the offers that fit its state,
 * and lets one key do what the offer on show does. The public methods do the same work for whoever
 * calls them directly. The field towing remembers the trailer hitch of the last frame, so that a
 * change can be heard.
 */
namespace Kestrum;

/// <summary>Offers a driver to hitch up the trailer behind him, or to let go of the one he tows.</summary>
public sealed class TowControls : Component, IEveryFrame
{
    const float Stands = 4; // km/h

    static readonly Vector3 behind = new(0, 0.4f, -2);

    public SceneObject hitchUp = null!, stop = null!, unhitch = null!;
    public SoundID coupling = null!;

    Quorv_TrailerAttacher? towing;

    static Quorv_CarController? Car => Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() ? car : null;
    static Quorv_TrailerAttacher? Hitch => Car?.OtherAddonsManager?.TrailerAttacher;

    public void StartAttachTrailer()
    {
        // With no trailer near, this also takes back an earlier try.
        if (Hitch is { } hitch) hitch.isTryingToAttach = hitch.IsTrailerNearby;
    }

    public void StopAttachTrailer() => Hitch?.StopTowing();
    public void DetachTrailer() => Hitch?.Detach();

    public void EveryFrame(float seconds)
    {
        bool stands = Car is { } car && MathF.Abs(car.speed) < Stands;
        // While the car rolls this is null, so no offer shows and the key does nothing.
        Quorv_TrailerAttacher? hitch = stands ? Hitch : null;
        bool pulls = hitch is { isTryingToAttach: true }, near = hitch is { IsTrailerNearby: true }, tows = hitch is { IsTrailerAttached: true };
        Show(hitchUp, near && !pulls);
        Show(stop, near && pulls);
        Show(unhitch, tows);
        Quorv_TrailerAttacher? now = Hitch is { IsTrailerAttached: true } attached ? attached : null;
        // Sounds on hitching up and on letting go alike, at any speed.
        if (now != towing && Car is { } here) SoundManager.Inst?.PlayAt(coupling, here.Transform.PointToWorld(behind));
        towing = now;
        if (!Quorv_InputManager.Instance.WantsHitch) return;
        // A trailer already attached comes first, then a try under way.
        if (tows) DetachTrailer();
        else if (pulls) StopAttachTrailer();
        else if (near) StartAttachTrailer();
    }

    static void Show(SceneObject offer, bool on)
    {
        if (offer.Active != on) offer.Active = on;
    }
}
