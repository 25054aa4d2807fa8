namespace Kestrum;

/// <summary>Hangs at the end of the pier again, for whoever wants to ring it. Twice means a ship, and somebody still believes that.</summary>
public sealed class HarborBell : Usable
{
    /// <summary>In degrees and seconds.</summary>
    const float Lean = 24, Swings = 3, To = 0.75f, Fades = 1.1f, Twice = 9;

    /// <summary>In meters: as far as an old captain calls.</summary>
    const float Calls = 90;

    [Handed] readonly IWithPeople world = null!;

    public SoundID sound = null!;

    /// <summary>Who listens for ships, and what he says then.</summary>
    public string listener = "", answer = "";

    double rang = double.NegativeInfinity;
    Routine? swinging;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        SoundManager.Inst?.PlayAt(sound, Transform.Position);
        swinging?.Stop();
        swinging = StartRoutine(Swing());
        bool isShip = Stage.Clock.Seconds - rang < Twice;
        rang = isShip ? double.NegativeInfinity : Stage.Clock.Seconds;
        if (isShip) world.npcs.Find(one => one.IsAlive() && one.entityUID == listener)?.Remark(answer, Calls);
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        RLM.CheckText(complaints, nameof(answer), answer);
    }

    IEnumerator<Wait> Swing()
    {
        for (float time = 0; time < Swings; time += Stage.Clock.FrameSeconds)
        {
            Transform.LocalRotation = Angles.ToRotation(new Vector3(Lean * MathF.Sin(time / To * MathF.PI) * MathF.Exp(-time / Fades), 0, 0));
            yield return Wait.Frame;
        }
        Transform.LocalRotation = Quaternion.Identity;
    }
}
