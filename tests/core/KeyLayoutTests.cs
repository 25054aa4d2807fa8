/*
 * Swaps keys in a KeyLayout, teaches it letters and carries it through ControlSaves into a fresh
 * layout.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class KeyLayoutTests
{
    [Fact]
    public void KeysChangePlacesAndAreThereTheNextDay()
    {
        using var test = new TestStage();
        KeyLayout layout = test.Stage.Input.Layout, nextDay = new();
        layout.Put(Key.C, Key.Q);
        layout.Put(Key.E, Key.C); // where the Q has gone meanwhile
        layout.Learn(Key.Q, 'a'); // on a French keyboard
        // C and Q trade places, then E takes the place C and sends Q to the place E.
        Assert.Equal((Key.C, Key.E, Key.Q), (layout.MeaningOf(Key.Q), layout.MeaningOf(Key.C), layout.MeaningOf(Key.E)));
        layout.Learn(Key.Space, 'w'); // with the W held down
        // C lies on Q, which types A here. Space keeps its name despite the learned w.
        Assert.Equal("A C W Mouse Space", KeySigns.Of("C E W Mouse Space"));

        var saves = new ControlSaves();
        saves.Remember(layout);
        saves.Apply(nextDay);
        Assert.All(Enum.GetValues<Key>(), key => Assert.Equal(layout.PlaceOf(key), nextDay.PlaceOf(key)));
        Assert.Equal('A', nextDay.Letters[Key.Q]);
    }
}
