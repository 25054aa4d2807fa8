using System.Globalization;

namespace Kestrum;

/// <summary>What demos can do with vinyls, with the mouse as players do it.</summary>
static class VinylVerbs
{
    const float Frames = 12;

    public static IEnumerable<DemoVerb> All =>
    [
        new("carry the vinyl TEXT", step => Drag(static handles => handles.Middle, Way(step.Text))),
        new("pull its corner TEXT", step => Drag(static handles => handles.Corner, Way(step.Text))),
        DemoVerb.Expect("vinyls NUMBER", step => Car.decalsManager.ActiveDecals.Count == (int)step.Number),
    ];

    static CarView Car => GameWorld.Self.mainCarView is { } car && car.IsAlive() ? car : throw new DemoFailure("there is no car here");

    /// <summary>Shares of the screen, to the right and up.</summary>
    static Vector2 Way(string text) => text.Split(',') is [var right, var up]
        ? new Vector2(float.Parse(right, CultureInfo.InvariantCulture), float.Parse(up, CultureInfo.InvariantCulture)) * Stage.Current.Drawing.ScreenSize
        : throw new DemoFailure($"'{text}' is no way such as 0.1,-0.2");

    static IEnumerator<Wait> Drag(Func<VinylHandles, Vector2> where, Vector2 way)
    {
        if (Stage.Current.Scenes.FindFirst<VinylHandles>() is not { Decals.Edited: not null } handles) throw new DemoFailure("there is no vinyl in his hand");
        Pointers hand = Stage.Current.Interface.Pointers;
        Vector2 from = where(handles);
        hand.Move(Pointers.LeftButton, from);
        yield return Wait.Frame;
        hand.Press(Pointers.LeftButton, from);
        for (int i = 1; i <= Frames; i++)
        {
            yield return Wait.Frame;
            hand.Move(Pointers.LeftButton, from + way * (i / Frames));
        }
        hand.Release(Pointers.LeftButton, from + way);
        yield return Wait.Frame;
    }
}
