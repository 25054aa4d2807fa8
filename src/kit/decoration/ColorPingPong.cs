namespace Kestrum;

/// <summary>Lets an image pulse between two colours, to point at what the player can do.</summary>
[Needs<Image>]
public sealed class ColorPingPong : Component, IEveryFrame
{
    public Color colorA = Color.White, colorB = new(0, 0, 0);

    /// <summary>Ways from one to the other in a second.</summary>
    public float speed = 1;
    public bool isOn = true;

    public Image targetImage => Object.Get<Image>()!;

    public void Toggle()
    {
        isOn = !isOn;
        Apply();
    }

    protected override void OnStarted() => Apply();

    void IEveryFrame.EveryFrame(float seconds) => targetImage.Color = Color.Mix(colorA, colorB, PingPong.At(Stage.Clock.Seconds * speed));

    void Apply() => Enabled = targetImage.Enabled = isOn;
}
