namespace Kestrum;

/// <summary>The board beside the start. It forgets over night, as people do.</summary>
public sealed class ResultsPanel : Component
{
    public Label text = null!;

    public void SetResults(List<float> times)
    {
        string list = RLM.Translate("regatta_best");
        foreach (float time in times) list += $"\n{UIUtils.GetTimeAsStr(time)}";
        text.Text = times.Count > 0 ? list : RLM.Translate("regatta_best") + "\n...";
    }
}
