namespace Kestrum;

/// <summary>The plates below it take turns to rest, while somebody is near enough to mind.</summary>
public sealed class GravityPlates : Component, IEveryFrame
{
    const float Near = 120, Fallen = 0.2f; // metres

    /// <summary>Half of the ground below them.</summary>
    const float Wide = 6, Long = 7.8f;

    public enum Phase { Warns, Rests, Lies }

    readonly List<GravityPlate> plates = [];
    bool isOpen;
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
        if (IsBelow(car) is var isBelow && isBelow != isOpen) Open(isBelow);
        if (isOpen) return;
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

    /// <summary>Whoever has fallen between them drives on where the next one lay.</summary>
    void Open(bool isOpen)
    {
        this.isOpen = isOpen;
        last = (-1, Phase.Lies);
        foreach (GravityPlate plate in plates)
            if (isOpen) plate.Hide();
            else plate.Show();
    }

    bool IsBelow(Quorv_CarController car)
    {
        Vector3 place = Transform.PointToLocal(car.Transform.Position);
        return MathF.Abs(place.X) < Wide && MathF.Abs(place.Z) < Long && place.Y < -Fallen;
    }
}
