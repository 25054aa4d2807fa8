namespace Kestrum;

/// <summary>One line of the job: ticked off, on tape with how far it is, or still to come.</summary>
public sealed class OrderStepUI : Component
{
    [Authored] Label text = null!, share = null!;
    [Authored] Image mark = null!;
    [Authored] SceneObject tape = null!;
    [Authored] Sprite done = null!;
    [Authored] Dictionary<StepType, Sprite> icons = [];
    [Authored] Color doneColor, nowColor, laterColor;

    int percent = -1;
    bool searches;

    /// <param name="found">How many of the troubles the player has found.</param>
    public void Show(RepairOrder order, int step, bool isDone, bool isNow, int found)
    {
        searches = !isDone && order.steps[step].stepType == StepType.Repair && found < order.steps[step].targetParts.Count;
        text.Text = RLM.Translate(searches ? order.TaskText(step) : order.StepText(step));
        if (searches) share.Text = $"{found}/{order.steps[step].targetParts.Count}";
        percent = -1;
        mark.Sprite = isDone ? done : icons[order.steps[step].stepType];
        text.Color = mark.Color = share.Color = isDone ? doneColor : isNow ? nowColor : laterColor;
        tape.Active = share.Object.Active = isNow;
    }

    public void ShowShare(float now)
    {
        if (searches) return;
        // Nearly done is not done.
        int whole = now >= 1 ? 100 : (int)(now * 100);
        if (whole != percent) share.Text = RLM.Percent(percent = whole);
    }
}
