namespace Kestrum;

/// <summary>One of those who raced, in the table at the end; the player stands on tape.</summary>
public sealed class RaceFinishRow : Component
{
    public Label place = null!, racerName = null!, time = null!;
    public Image face = null!;
    public SceneObject plate = null!, tape = null!;

    /// <summary>On tape.</summary>
    public Color ink;

    /// <summary>Who is still driving has the time that he will need if he goes on like that.</summary>
    public void Show(IRaceCar racer, int number, bool isPlayer)
    {
        Object.Active = true;
        (place.Text, racerName.Text, time.Text, face.Sprite) = ($"{number}", racer.racerName, TimeOf(racer.RaceData, isPlayer), racer.avatar);
        (plate.Active, tape.Active) = (!isPlayer, isPlayer);
        if (isPlayer) place.Color = racerName.Color = time.Color = ink;
    }

    static string TimeOf(RacerData data, bool isPlayer)
    {
        string time = UIUtils.GetTimeAsStr(data.FinishTime);
        return data.IsFinished ? time : isPlayer ? "–" : $"~{time[..^1]}";
    }
}
