namespace Kestrum;

/// <summary>A text that sticks on the car, in its own letters.</summary>
public sealed class WrittenVinylCell : SelectableCell
{
    [Authored] Label letters = null!;

    public void Show(Decal decal)
    {
        letters.Font = decal.Typeface;
        letters.Text = Label.Plain(decal.Save.imageId ?? "");
    }
}
