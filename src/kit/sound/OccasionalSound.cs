namespace Kestrum;

/// <summary>Is heard now and then, each time from somewhere else around its place: a gull, an old beam, a loose rope.</summary>
public sealed class OccasionalSound : Component
{
    [MainField] public SoundID sound = null!;

    /// <summary>In seconds, from and to.</summary>
    public Vector2 pause = new(5, 20);

    /// <summary>In metres to each side.</summary>
    public Vector3 spread;

    protected override void OnEnabled() => StartRoutine(Sounding());

    IEnumerator<Wait> Sounding()
    {
        while (true)
        {
            yield return Wait.Seconds(pause.X + (pause.Y - pause.X) * Random.Shared.NextSingle());
            Vector3 place = Transform.Position + spread * new Vector3(Either(), Either(), Either());
            // One that nobody hears would only take a voice from another.
            if (Stage.Drawing.Camera is { } ears && Vector3.Distance(ears.Transform.Position, place) < sound.far) SoundManager.Inst?.PlayAt(sound, place);
        }
    }

    static float Either() => 2 * Random.Shared.NextSingle() - 1;
}
