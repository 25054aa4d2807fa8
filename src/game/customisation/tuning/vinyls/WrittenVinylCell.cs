namespace Kestrum;

/// <summary>A text that sticks on the car, in its own letters.</summary>
public sealed class WrittenVinylCell : SelectableCell
{
    [Authored] Label letters = null!;

    public void Show(Vinyl vinyl)
    {
        letters.Font = vinyl.Typeface;
        letters.Text = Label.Plain(vinyl.Save.imageId ?? "");
    }
}
