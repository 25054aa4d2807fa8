namespace Kestrum;

static class SliderExtensions
{
    /// <summary>Without telling anybody, but with the number beside it.</summary>
    public static void Put(this Slider slider, float value)
    {
        slider.SetQuietly(value);
        slider.Object.Get<SliderValue>()?.Refresh();
    }
}
