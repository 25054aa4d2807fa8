namespace Kestrum;

/// <summary>The yellow lamp of a light that has given up on telling people what to do.</summary>
[Needs<MeshView>]
public sealed class TrafficLightBlinker : Component
{
    /// <summary>Seconds.</summary>
    public float blinkInterval = 0.5f;

    // It may be run over, and is put up again.
    protected override void OnEnabled() => StartRoutine(Blink());

    IEnumerator<Wait> Blink()
    {
        MeshView lamp = Object.Get<MeshView>()!;
        for (bool isOn = true; ; isOn = !isOn)
        {
            TrafficSignal.Set(lamp, "lens_orange", new Color(1, 0.52f, 0.06f), isOn);
            yield return Wait.Seconds(blinkInterval);
        }
    }
}
