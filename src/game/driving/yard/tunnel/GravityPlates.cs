namespace Kestrum;

/// <summary>The plates below it take turns to rest, while somebody is near enough to mind.</summary>
public sealed class GravityPlates : Component, IEveryFrame
{
    const float Near = 120; // metres

    public enum Phase { Warns, Rests, Lies }

    readonly List<GravityPlate> plates = [];
    float time;
    (int, Phase) last = (-1, Phase.Lies);

    /// <summary>In seconds: the whole turn of one plate, its warning, and its rest after that.</summary>
    public float turn = 2.6f, warns = 0.9f, rests = 1.3f;

    /// <summary>Whose turn it is, and how far it is with that.</summary>
    public (int Whose, Phase Phase) TurnAt(float time)
    {
        float own = time % turn;
        return ((int)(time / turn), own < warns ? Phase.Warns : own < warns + rests ? Phase.Rests : Phase.Lies);
    }

    protected override void OnStarted() => Object.GetInTree(plates);

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || (car.Transform.Position - Transform.Position).XZDistance2() > Near * Near) return;
        time = (time + seconds) % (turn * plates.Count);
        (int whose, Phase phase) = TurnAt(time);
        if (last == (whose, phase)) return;
        last = (whose, phase);
        switch (phase)
        {
            case Phase.Warns: plates[whose].Warn(); break;
            case Phase.Rests: plates[whose].Hide(); break;
            default: plates[whose].Show(); break;
        }
    }
}
