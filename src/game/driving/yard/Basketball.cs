/*
 * Counts a ball that enters the trigger while falling or hardly rising, then ignores further
 * entries for two seconds. TriggerEnter filters, AddPoint records and rewards, and Rest ends the
 * pause.
 */
namespace Kestrum;

/// <summary>The hoop before the boathouse. It counts only what falls through from above.</summary>
public sealed class Basketball : Component, ITriggerEnter
{
    const float Falls = 0.075f, RestsFor = 2;
    const int Cheers = 10, Feeds = 50;

    [Handed] readonly WorldData records = null!;
    [Handed] readonly Happenings happenings = null!;
    int _pointsScored;
    bool isResting;

    /// <summary>On the board.</summary>
    public Label text = null!;
    public Particles particles = null!;
    public SoundID? sound;

    GlobalPlayerData Player => records.gpd;

    protected override void OnStarted()
    {
        // Starts from the player's record, so the steps for cheers and energy carry on from there.
        _pointsScored = Player.playerBasketballPoints;
        Show();
    }

    public void TriggerEnter(Collider other)
    {
        if (isResting || other.Object.GetUpwards<Ball>() == null || other.Body is not { } body || body.Velocity.Y >= Falls) return;
        isResting = true;
        AddPoint();
        StartRoutine(Rest());
    }

    public void AddPoint()
    {
        _pointsScored++;
        if (_pointsScored % Cheers == 0) particles.Play();
        // Energy comes at 100, 150, 200 and so on; 50 itself fails the first test.
        if (_pointsScored > Feeds && _pointsScored % Feeds == 0) Player.AddEnergy(1);
        Player.AddBasketballPoints(1);
        happenings.Tell(What.BasketScored);
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        // The board reads the player's record, not _pointsScored, so this comes after
        // AddBasketballPoints.
        Show();
    }

    IEnumerator<Wait> Rest()
    {
        yield return Wait.Seconds(RestsFor);
        isResting = false;
    }

    void Show() => text.Text = Player.playerBasketballPoints.ToString(RLM.Culture);
}
