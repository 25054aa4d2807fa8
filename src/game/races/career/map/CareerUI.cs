namespace Kestrum;

/// <summary>The career: its hosts along a yellow line that ends where the player has got to, and the races of one of them.</summary>
public sealed class CareerUI : Component
{
    [Authored] Template levelCell = null!, join = null!;
    [Authored] SceneObject cells = null!;
    [Authored] Color wayOpen, wayLocked;
    [Authored] LocalizedTextPrinter chapterTitle = null!;
    [Authored] StatsUIUpdater statsUpdater = null!;
    [Authored] CareerDialogueUI dialogue = null!;

    /// <summary>Gives way to who speaks.</summary>
    [Authored] SceneObject keys = null!;

    public CareerLevelPanelUI levelPanel = null!;
    public MyButton returnBtn = null!;

    readonly List<CareerLevelCell> levelCells = [];
    readonly List<Image> joins = [];

    /// <summary>By host: the race that he had chosen there.</summary>
    readonly Dictionary<int, int> leftAt = [];
    GameWorld world = null!;
    CareerData data = null!;

    public int CurrentLevel { get; private set; }

    List<LevelMeta> Levels => world.careerDb.chapters[data.chapterIndex].levels;
    List<LevelData> Saved => data.chapters[data.chapterIndex].levels;

    /// <summary>Makes all that it shows of the hosts, and hides again: whoever opens it would wait for that.</summary>
    public void GetReady(GameWorld world, CareerData careerData)
    {
        (this.world, data) = (world, careerData);
        Object.Active = true;
        for (int level = levelCells.Count; level < Levels.Count; level++) AddLevel(level);
        Object.Active = false;
    }

    public void Show(GameWorld world, CareerData careerData)
    {
        (this.world, data) = (world, careerData);
        Object.Active = true;
        statsUpdater.Init(world);
        chapterTitle.TranslatePrintNow(world.careerDb.chapters[data.chapterIndex].chapterName);
        for (int i = 0; i < Levels.Count; i++)
        {
            if (i == levelCells.Count) AddLevel(i);
            levelCells[i].Show(i, !Saved[i].isUnlocked);
            if (i > 0) joins[i - 1].Color = Saved[i].isUnlocked ? wayOpen : wayLocked;
        }
        Pick(data.levelIndex, Math.Clamp(data.raceIndex, 0, Levels[data.levelIndex].raceMetas.Count - 1));
    }

    public void Hide()
    {
        if (dialogue.IsTalking) dialogue.Finish();
        Object.Active = false;
    }

    public void OnSelected(int level)
    {
        if (Saved[level].isUnlocked)
        {
            if (level == CurrentLevel) return;
            leftAt[CurrentLevel] = levelPanel.CurrentRaceInd;
            Pick(level, leftAt.TryGetValue(level, out int race) ? race : Saved[level].NextRace());
            return;
        }
        levelCells[level].AnimateLocked();
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("level_locked", 2, 1));
    }

    public void PreviousLevel() => Turn(-1);

    public void NextLevel() => Turn(1);

    /// <summary>All that the host has to say now, or once more what he said last.</summary>
    public void EnterDialogue() => Talk(HostTalks.TakeNext(Levels[CurrentLevel], Saved[CurrentLevel]) ?? HostTalks.Last(Levels[CurrentLevel], Saved[CurrentLevel]));

    void Pick(int level, int race)
    {
        (CurrentLevel, data.levelIndex, data.raceIndex) = (level, level, race);
        foreach (CareerLevelCell cell in levelCells) cell.SetSelected(cell.LevelIndex == level);
        levelPanel.Show(world, Levels[level], Saved[level], level, race);
        levelPanel.FocusRace();
        if (HostTalks.CannotWait(Levels[level], Saved[level])) EnterDialogue();
    }

    void Turn(int by)
    {
        if (!dialogue.IsTalking && CurrentLevel + by is var level && level >= 0 && level < Levels.Count) OnSelected(level);
    }

    void Talk(LevelDialogueData talk)
    {
        levelPanel.Object.Active = keys.Active = false;
        dialogue.ShowDialogue(talk, () =>
        {
            // Whoever skips one thing does not want to be called back for the next.
            while (HostTalks.TakeNext(Levels[CurrentLevel], Saved[CurrentLevel]) is { } more)
            {
                if (!dialogue.WasHeardOut || !Object.ActiveInTree) continue;
                Talk(more);
                return;
            }
            levelPanel.ShowNews();
            levelPanel.Object.Active = keys.Active = true;
            if (!Object.ActiveInTree) return;
            levelPanel.FocusRace(asksFirst: dialogue.WasHeardOut);
            if (dialogue.WasHeardOut) Stage.Interface.Focus.PauseKeys();
        });
    }

    void AddLevel(int level)
    {
        if (level > 0) joins.Add(join.Spawn<Image>(cells)!);
        CareerLevelCell cell = levelCell.Spawn<CareerLevelCell>(cells)!;
        cell.Object.Name = $"level {level + 1}";
        cell.btn.AddMainCallback(() => OnSelected(level));
        levelCells.Add(cell);
    }
}
