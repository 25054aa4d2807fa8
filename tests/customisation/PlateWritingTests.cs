namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class PlateWritingTests
{
    /// <summary>&lt; and &gt; go along the plate, ^ and v turn a letter, - leaves one out, + brings one back, # takes back a typed one.</summary>
    [Theory]
    [InlineData("", "LK42", 0)]
    [InlineData("v", "MK42", 0)]
    [InlineData(">>>v", "LK43", 3)]
    [InlineData("<^", "LK41", 3)]           // left of the first comes the last
    [InlineData(">-", "L42", 2)]            // what is left out leaves no hole, and he goes on behind it
    [InlineData(">-<<", "L42", 3)]          // nobody gets to what is left out
    [InlineData(">-+", "LK42", 1)]
    [InlineData("---------", "2", 3)]       // one always stays
    [InlineData("pel", "PEL", 3)]           // typing begins anew
    [InlineData("pelly", "PELY", 3)]        // and ends with the plate
    [InlineData("pe#x", "PX", 2)]
    [InlineData("p##x", "X", 1)]
    [InlineData(">x", "LX42", 2)]           // unless he has chosen a letter
    [InlineData("ßé", "SSÉ", 3)]
    [InlineData("कि한ش", "कि한ش", 3)]          // every alphabet of the game
    [InlineData("☂★", "LK42", 0)]           // it has no such letters
    public void WhatAPlayerDoesWithAPlate(string steps, string text, int at)
    {
        using var test = new TestStage(GameContent.Shared);
        List<CharData> sections = [.. "LK42".Select(letter => new CharData(true, letter))];
        var writing = new PlateWriting(sections);

        foreach (char step in steps)
            switch (step)
            {
                case '<': writing.PrevSection(); break;
                case '>': writing.NextSection(); break;
                case '^': writing.Turn(-1); break;
                case 'v': writing.Turn(1); break;
                case '-': writing.RemoveSection(); break;
                case '+': writing.AddSection(); break;
                case '#': writing.Erase(); break;
                default: writing.Type(step); break;
            }

        Assert.Equal((text, at, 4), (writing.Text, writing.CurrentIndex, sections.Count));
    }

    [Fact]
    public void AWheelGoesRoundPastItsEnds()
    {
        var writing = new PlateWriting([new CharData(true, '?')]); // from a design that has changed since
        string seen = "";
        for (int i = 0; i < PlateWriting.Signs.Length; i++)
        {
            writing.Turn(1);
            seen += writing.Text;
        }

        Assert.Equal(PlateWriting.Signs, seen);
    }
}
