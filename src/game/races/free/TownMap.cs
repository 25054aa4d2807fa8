namespace Kestrum;

/// <summary>What the large map of a town tells besides: the names of its streets, and the way home for who does not care to drive it.</summary>
public sealed class TownMap : Component, IEveryFrame
{
    const int UntilDrawn = 3; // frames
    const float Margin = 4; // pixels

    [Handed] readonly IWithScenes world = null!;

    [Authored] MinimapsController maps = null!;
    [Authored] MinimapUI whole = null!;
    [Authored] Template sign = null!;

    /// <summary>By name, to the east and to the north in meters.</summary>
    [Authored] Dictionary<string, Vector2> names = [];

    int shownFor;

    /// <summary>Into the workshop, and his car with him.</summary>
    public void GoHome()
    {
        maps.CloseFullMap();
        if (!WorldState.IsSceneLoading) world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    public void EveryFrame(float seconds)
    {
        if (maps.IsOpen && ++shownFor == UntilDrawn) NameStreets();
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
