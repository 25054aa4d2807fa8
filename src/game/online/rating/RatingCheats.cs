/*
 * Opens the rating window directly, past the offer's timer and conditions.
 */
namespace Kestrum;

[Cheats("Online", "sponsor")]
static class RatingCheats
{
    [Happens] public static void AskForStars() => Stage.Current.Scenes.FindFirst<PeriodicRateUsOffer>()!.MakeOffer();
}
