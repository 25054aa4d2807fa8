namespace Kestrum;

/// <summary>Falls back from the car for a moment that is worth seeing as a whole, such as a jump.</summary>
public sealed class MiniGamesCamera : Component
{
    /// <summary>Of the usual distance and height.</summary>
    public float distance = 1.5f, height = 1.7f;

    /// <summary>Seconds for the way there, the stay, and the way back.</summary>
    public float changeTime = 0.35f, stays = 1.1f, returnTime = 1;

    bool isAway;

    public void FallBack()
    {
        if (!isAway && Quorv_SceneManager.Instance.activePlayerCamera is { } camera && camera.IsAlive()) StartRoutine(ThereAndBack(camera));
    }

    protected override void OnDisabled() => isAway = false;

    IEnumerator<Wait> ThereAndBack(Quorv_Camera camera)
    {
        isAway = true;
        Vector2 usual = new(camera.TPSDistance, camera.TPSHeight), far = usual * new Vector2(distance, height);
        for (float time = 0; time < changeTime + stays + returnTime && camera.IsAlive(); time += Stage.Clock.FrameSeconds)
        {
            float share = time < changeTime ? time / changeTime : Math.Clamp((changeTime + stays + returnTime - time) / returnTime, 0, 1);
            (camera.TPSDistance, camera.TPSHeight) = (float.Lerp(usual.X, far.X, share), float.Lerp(usual.Y, far.Y, share));
            yield return Wait.Frame;
        }
        if (camera.IsAlive()) (camera.TPSDistance, camera.TPSHeight) = (usual.X, usual.Y);
        isAway = false;
    }
}
