namespace Kestrum;

/// <summary>Whoever knows his way looks round and finds the next part himself. He is led when he asks, when he gets nowhere for a while, and through each kind of step once.</summary>
public sealed class OwnWay(List<string> known)
{
    /// <summary>In seconds: so long he looks round by himself. Who needed longer has help sooner at the next step, and who is quick has more time again.</summary>
    public const float LooksRound = 12;
    const float Sooner = 5, Later = 2.5f;

    /// <summary>In seconds.</summary>
    const float ToRead = 1.5f;

    float patience = LooksRound, stuckFor, ledFor;
    string step = "";
    bool isNew, hasAsked;

    /// <summary>What comes next is pointed at.</summary>
    public bool IsLed => isNew || hasAsked || stuckFor >= patience;

    public void Ask() => hasAsked = true;

    /// <summary>One step is done, and what comes now is another.</summary>
    public void GetOn()
    {
        patience = Math.Clamp(patience + (stuckFor > LooksRound ? -Sooner : Later), 0, LooksRound);
        (stuckFor, hasAsked) = (0, false);
    }

    /// <param name="step">The kind of it.</param>
    public void Spend(float seconds, string step)
    {
        if (step != this.step)
        {
            if (isNew && ledFor >= ToRead) known.Add(this.step);
            (this.step, isNew, ledFor) = (step, !known.Contains(step), 0);
        }
        stuckFor += seconds;
        ledFor += seconds;
    }
}
