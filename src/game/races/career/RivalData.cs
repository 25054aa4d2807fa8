namespace Kestrum;

/// <summary>Somebody whom one meets in races: name, face, car and habits.</summary>
public sealed class RivalData : Asset, IChecked
{
    static readonly string[] moments = ["start", "passes", "passed", "wins", "loses"];

    /// <summary>The key of a text.</summary>
    public string name = "";

    /// <summary>What he calls across stands below "rival_" and this.</summary>
    public string uid = "";
    public Sprite? avatar;

    /// <summary>Must carry a <see cref="RaceCarAiView"/>.</summary>
    public Template car = null!;

    /// <summary>Who sits at the wheel.</summary>
    public Template? driver;
    public MurmurVoice? voice;
    public DriverHabits habits = new();

    /// <summary>Chance plays differently with everybody.</summary>
    public int Luck => uid.Sum(static letter => letter);

    void IChecked.Check(Complaints complaints)
    {
        foreach (string moment in moments) RLM.CheckText(complaints, nameof(uid), $"rival_{uid}_{moment}");
        RLM.CheckText(complaints, nameof(name), name);
        if (car?.Root.Get<RaceCarAiView>() == null) complaints.Add(nameof(car), "this car has no RaceCarAiView; use 'races/rival'");
    }
}
