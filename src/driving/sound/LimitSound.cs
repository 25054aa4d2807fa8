namespace Kestrum;

/// <summary>Reminds the driver, again and again, that he is too fast.</summary>
public sealed class LimitSound : Component, IEveryFrame
{
    [NotAuthored] public Quorv_CarController? carController;
    [MainField] public SoundSource specialAudioSource = null!;

    /// <summary>In km/h.</summary>
    public float speedThreshold = 100;

    /// <summary>In seconds; the first reminder also waits that long.</summary>
    public float playInterval = 2.5f;

    float timer;

    protected override void OnCreated() => carController = Object.GetUpwards<Quorv_CarController>(includeInactive: true);

    public void EveryFrame(float seconds)
    {
        if (carController == null) return;
        if (carController.speed < speedThreshold)
        {
            timer = 0;
            if (specialAudioSource.IsPlaying) specialAudioSource.Stop();
            return;
        }
        if ((timer += seconds) < playInterval) return;
        timer = 0;
        specialAudioSource.Play();
    }
}
