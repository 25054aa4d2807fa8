namespace Kestrum;

/// <summary>A wish that pays extra: what it is, and whether it was met.</summary>
public sealed class ChallengeLineUI : Component
{
    [Authored] Image image = null!;
    [Authored] Label text = null!, amount = null!;

    public void Show(IRaceChallenge challenge, Sprite sign, Color color)
    {
        (image.Sprite, image.Color) = (sign, color);
        text.Text = challenge.ResultAsStr();
        (amount.Text, amount.Color) = (challenge.PayAsStr(), color);
    }
}
