namespace Kestrum;

/// <summary>Turns, and may slow down and speed up in a routine: the least a living thing does in each frame.</summary>
public sealed class Turner : Component, IEveryFrame
{
    public float DegreesPerSecond = 90;
    public bool Breathes;

    float angle, pace = 1;

    protected override void OnStarted()
    {
        if (Breathes) StartRoutine(Breathe());
    }

    public void EveryFrame(float seconds)
    {
        angle = (angle + DegreesPerSecond * pace * seconds) % 360;
        Transform.LocalAngles = new Vector3(0, angle, 0);
    }

    IEnumerator<Wait> Breathe()
    {
        while (true)
        {
            pace = 1 + 0.5f * MathF.Sin((float)Stage.Clock.Seconds);
            yield return Wait.Frame;
        }
    }
}
