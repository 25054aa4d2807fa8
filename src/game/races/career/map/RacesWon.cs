namespace Kestrum;

/// <summary>Says in the garage's menu how many races are won.</summary>
[Needs<Label>]
public sealed class RacesWon : Component
{
    [Handed] readonly IWithSaves world = null!;

    protected override void OnEnabled()
    {
        if (world.ds.GetData<CareerData>() is not { } career) return;
        int completed = 0, total = 0;
        career.GetRacesCompleted(ref completed, ref total);
        Object.Get<Label>()!.Text = RLM.TranslateInsert2("races_won", $"{completed}", $"{total}");
    }
}
