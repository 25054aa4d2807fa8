/*
 * Show resets the window and wires its controls; a click on a star goes through Choose, which
 * lights the row and enables confirming. Confirm sends the review through the cloud save system,
 * while Reject sends none. Both leave the outcome in RateUsData, which decides whether the
 * question comes again.
 */
namespace Kestrum;

/// <summary>Five stars, and room for a word.</summary>
public sealed class RateUsWindow : Component
{
    [Authored] List<RateStar> stars = [];
    [Authored] MyButton confirm = null!, reject = null!;
    [Authored] InputField words = null!;

    GameWorld world = null!;
    int chosen;
    bool isWaiting;

    RateUsData Data => world.ds.GetOrLoad<RateUsData>();

    public void Show(GameWorld world)
    {
        (this.world, isWaiting) = (world, false);
        world.happenings.Note("rate_app_prompted");
        Object.Active = true;
        words.SetQuietly("");
        foreach (RateStar star in stars) star.CallbackClick = OnStar;
        confirm.OverrideMainCallback(Confirm);
        reject.OverrideMainCallback(Reject);
        Choose(0);
    }

    /// <summary>
    /// The third star has index 2 and so gives a rating of 3.
    /// </summary>
    void OnStar(RateStar star) => Choose(stars.IndexOf(star) + 1);

    void Choose(int count)
    {
        chosen = count;
        // With a count of 3, numbers 0 to 2 light up and the rest go dark; 0 darkens all.
        foreach ((int number, RateStar star) in stars.Index()) star.Light(number < count);
        confirm.SetInteractable(count > 0);
    }

    void Reject()
    {
        if (isWaiting) return;
        world.happenings.Note("rate_app_refused");
        Data.SetAsRejected();
        Object.Active = false;
    }

    void Confirm()
    {
        if (!isWaiting && chosen > 0) Stage.Tasks.Forget(Send());
    }

    async Task Send()
    {
        // Blocks a second Confirm, and a Reject, while the answer is on its way; Show clears it.
        isWaiting = true;
        world.happenings.Note("app_rated", new() { ["rating"] = chosen });
        var review = new Dictionary<string, string> { ["stars"] = $"{chosen}", ["words"] = words.Text, ["game"] = $"{world.Data.gpd.gameVersion}" };
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(5));
        // On a bad day the town hears of it another time.
        if (await world.cloudSaveSystem.Leave("Review", review, patience.Token) == null)
        {
            Data.SetAsAccepted();
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("rate_thanks"));
        }
        else Data.SetAsRejected();
        // The window may have been destroyed during the wait.
        if (this.IsAlive()) Object.Active = false;
    }
}
