namespace Kestrum;

/// <summary>What the map says of the place that he has pressed: how far it is and the way there, or why there is none. Nobody is taken anywhere unasked.</summary>
public sealed class MapPlaceCard : Component
{
    [Authored] Label title = null!, distance = null!, refusal = null!;
    [Authored] MyButton go = null!, way = null!;
    [Authored] LocalizedTextPrinter wayText = null!;

    /// <param name="whyNot">Null when nothing keeps him from being there at once.</param>
    /// <param name="isLed">He follows the way there already.</param>
    public void Show(PlaceOnMap place, Vector3 from, string? whyNot, Action whenGoing, bool isLed, Action whenLed)
    {
        // Keys and pad begin anew at its button, also when it only changes.
        Object.Active = false;
        title.Text = RLM.Translate(place.name);
        distance.Text = MarkerPlace.HowFar(from, place.Place with { Y = from.Y });
        refusal.Object.Active = whyNot != null;
        refusal.Text = whyNot == null ? "" : RLM.Translate(whyNot);
        go.Object.Active = whyNot == null;
        go.OverrideMainCallback(whenGoing);
        wayText.TranslatePrintNow(wayText.textIdOnAwake = isLed ? "map_no_way" : "map_go_there");
        way.OverrideMainCallback(whenLed);
        Object.Active = true;
    }
}
