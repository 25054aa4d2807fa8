namespace Kestrum;

/// <summary>What the large map of a town tells besides: the names of its streets, the way back for who has walked off from his car, and the way home for who does not care to drive it.</summary>
public sealed class TownMap : Component, IEveryFrame
{
    const int UntilDrawn = 3; // frames
    const float Margin = 4; // pixels
    const float WalkedOff = 15; // meters

    [Handed] readonly IWithScenes world = null!;
    [Handed] readonly IWithPlayer people = null!;
    [Handed] readonly IWithCar garage = null!;

    [Authored] MinimapsController maps = null!;
    [Authored] MinimapUI whole = null!;
    [Authored] Template sign = null!;
    [Authored] SceneObject toCar = null!;

    /// <summary>By name, to the east and to the north in meters.</summary>
    [Authored] Dictionary<string, Vector2> names = [];

    int shownFor;

    /// <summary>Into the workshop, and his car with him.</summary>
    public void GoHome()
    {
        maps.CloseFullMap();
        if (!WorldState.IsSceneLoading) world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    public void GoToCar()
    {
        maps.CloseFullMap();
        if (people.player is { } player && garage.mainCarView is { } car) LoadingPanel.DoBehind(() => player.Seat.StandAtDriversDoor(car));
    }

    public void EveryFrame(float seconds)
    {
        if (!maps.IsOpen) return;
        if (++shownFor == UntilDrawn) NameStreets();
        bool hasWalkedOff = people.player is { state.flags.IsInCar: false } player && garage.mainCarView is { } car && (car.Transform.Position - player.Transform.Position).XZDistance2() > WalkedOff * WalkedOff;
        if (toCar.Active != hasWalkedOff) toCar.Active = hasWalkedOff;
    }

    void NameStreets()
    {
        Area map = whole.Object.Get<Rect>()!.OnScreen;
        foreach ((string name, Vector2 at) in names)
        {
            LocalizedTextPrinter text = whole.PutOnMap(sign, new Vector3(at.X, 0, at.Y)).GetInTree<LocalizedTextPrinter>()!;
            text.TranslatePrintNow(name);
            // At the rim a long name moves inwards.
            Rect written = text.Object.Get<Rect>()!;
            float beyond = Math.Max(map.Min.X + Margin - written.OnScreen.Min.X, 0) - Math.Max(written.OnScreen.Max.X - map.Max.X + Margin, 0);
            written.Shift = new Vector2(beyond / written.Canvas!.Scale, 0);
        }
    }
}
