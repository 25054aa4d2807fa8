namespace Kestrum;

/// <summary>For what cannot be undone: it is clicked only after it was held, while a bar fills.</summary>
public sealed class HoldButton : ProperButton
{
    [Authored] float seconds = 0.8f;
    public Image bar = null!;

    float held;

    /// <summary>Otherwise a click is enough, as for what costs little.</summary>
    [NotAuthored] public bool IsHeavy { get; set; } = true;

    protected override void OnClicked()
    {
        if (!IsHeavy) base.OnClicked();
    }

    protected override void WhileDown(float frame)
    {
        if (!IsHeavy || held >= seconds) return;
        held += frame;
        bar.Fill = Math.Min(held / seconds, 1);
        if (held >= seconds) Clicked.Send();
    }

    protected override void Release()
    {
        base.Release();
        held = 0;
        bar.Fill = 0;
    }
}
