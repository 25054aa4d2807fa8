/*
 * Draws one aim from GlobalChallenges in one of three looks: open, reached with the claim button
 * on tape, or claimed with a check mark. Show sets all that depends on the state, so a line can be
 * shown again after a claim or for another aim.
 */
namespace Kestrum;

/// <summary>One aim: how far it is, how hard, and what it brings.</summary>
public sealed class GlobalChallengeLine : Component
{
    [Authored] Image icon = null!, bar = null!, rewardIcon = null!;
    [Authored] Label text = null!, progress = null!, reward = null!;
    [Authored] StarsUI difficulty = null!;
    [Authored] SceneObject tape = null!, claimedAlready = null!;
    [Authored] Sprite check = null!;
    [Authored] Color openColor, onTape, claimedColor, barColor, starColor;

    public MyButton claimBtn = null!;

    [NotAuthored] public string Uid { get; private set; } = "";

    public void Show(string uid, GlobalChallenges goals)
    {
        Uid = uid;
        GlobalChallengeConfig goal = goals.All[uid];
        // Asking for the state can itself record the aim as reached and announce it.
        EGoalState state = goals.StateOf(uid);
        int target = goal.GetTargetValue(), done = goals.ProgressOf(uid);
        text.Text = RLM.Translate(uid);
        progress.Text = string.Create(RLM.Culture, $"{done:N0} / {target:N0}");
        // ProgressOf keeps done between 0 and the target, so the bar stays within 0 and 1: 3 of 4
        // gives 0.75. The target must not be 0.
        bar.Fill = (float)done / target;
        (icon.Sprite, rewardIcon.Sprite) = (state == EGoalState.Claimed ? check : goal.icon, goal.reward.Icon);
        reward.Text = goal.reward.ShortText;
        bool isReached = state == EGoalState.Reached;
        (tape.Active, claimBtn.Object.Active, claimedAlready.Active) = (isReached, isReached, state == EGoalState.Claimed);
        // One colour for texts and icons, as reached lines lie on the tape.
        Color ink = isReached ? onTape : state == EGoalState.Claimed ? claimedColor : openColor;
        text.Color = progress.Color = reward.Color = icon.Color = rewardIcon.Color = ink;
        bar.Color = isReached ? onTape : barColor;
        difficulty.Show(goal.difficultyLevel, isReached ? onTape : starColor);
    }
}
