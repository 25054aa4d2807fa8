/*
 * Gives each racer a cell and moves it whenever his place changes. Begin hands out the cells when
 * a new race turns up; after that EveryFrame compares each place with the one last shown, slides
 * the cells and refreshes the gaps on a timer.
 */
namespace Kestrum;

/// <summary>Who is before whom: the player's place large, below it everybody, sliding past each other.</summary>
public sealed class RacePlaceTrackingUI : Component, IEveryFrame
{
    const float SecondsBetweenGaps = 0.5f;

    [Handed] readonly IWithRace world = null!;

    static readonly string[] numbers = ["1", "2", "3", "4", "5", "6", "7", "8"];

    public Label currentPlaceText = null!, ofHowMany = null!;
    public List<RacePlaceCell> cells = [];

    /// <summary>Of one line, in units of the screen.</summary>
    public float startY, spacingY = 58;

    RaceDataContainer? race;
    /// <summary>
    /// Place last shown, by index of the cell; 0 means none yet, and then the cell jumps there
    /// instead of sliding. There is room for eight cells.
    /// </summary>
    readonly int[] shown = new int[8];
    float untilGaps;

    /// <summary>
    /// Makes the next frame run Begin again, so the cells are placed afresh.
    /// </summary>
    protected override void OnEnabled() => race = null;

    public void EveryFrame(float seconds)
    {
        if (world.race is not { raceView: not null } now) return;
        if (race != now) Begin(now);
        untilGaps -= seconds;
        bool hasChanged = false;
        for (int i = 0; i < cells.Count; i++)
        {
            RacePlaceCell cell = cells[i];
            if (cell.Target is not { } racer) continue;
            int place = PlaceOf(racer);
            if (place != shown[i])
            {
                // Places count from 1: with startY 0 and spacingY 58, place 3 lies at -116.
                cell.SetPlace(numbers[place - 1], startY - spacingY * (place - 1), atOnce: shown[i] == 0);
                if (racer == now.playerRaceCar) currentPlaceText.Text = numbers[place - 1];
                (shown[i], hasChanged) = (place, true);
            }
            if (racer.RaceData.IsFinished) cell.SetArrived(racer.RaceData.FinishTime);
            else if (untilGaps <= 0 && racer != now.playerRaceCar) cell.SetGap(now.tracker.Gap(now.playerRaceCar, racer));
            cell.Slide(seconds);
        }
        // The timer is set only after the loop, so that all cells due for a gap get it in the same
        // frame.
        if (hasChanged) untilGaps = 0; // whoever has just passed would still count as behind
        else if (untilGaps <= 0) untilGaps = SecondsBetweenGaps;
    }

    void Begin(RaceDataContainer now)
    {
        race = now;
        Array.Clear(shown);
        ofHowMany.Text = RLM.TranslateInsert("race_of", $"{now.participants.Count}");
        for (int i = 0; i < cells.Count; i++)
        {
            // Whoever races alone sees no column, but his cell is still filled below, because the
            // loop over the cells also writes the large number.
            cells[i].Object.Active = i < now.participants.Count && now.participants.Count > 1;
            if (i < now.participants.Count) cells[i].Take(now.participants[i], now.participants[i] == now.playerRaceCar);
        }
    }

    /// <summary>
    /// While Place is 0 the order of participants counts, so index 2 gives place 3. The clamp keeps
    /// the index into numbers valid.
    /// </summary>
    int PlaceOf(IRaceCar racer) => Math.Clamp(racer.RaceData.Place > 0 ? racer.RaceData.Place : race!.participants.IndexOf(racer) + 1, 1, numbers.Length);
}
