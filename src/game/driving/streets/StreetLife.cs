namespace Kestrum;

/// <summary>All who are out in the street. Those far from the player do not exist, and cost nothing.</summary>
public sealed class StreetLife : Component, IEveryFrame
{
    const float Comes = 105, Goes = 125; // metres
    const int LooksEvery = 12; // frames

    readonly List<Passerby> people = [];

    protected override void OnStarted() => Object.GetInTree(people);

    public void EveryFrame(float seconds)
    {
        bool looks = Stage.Clock.Frame % LooksEvery == 0;
        Vector3 eye = looks ? Stage.Drawing.Camera?.Transform.Position ?? default : default;
        foreach (Passerby one in people)
        {
            if (looks) Look(one, eye);
            if (one.IsHere) one.Live(seconds);
        }
    }

    static void Look(Passerby one, Vector3 eye)
    {
        float far2 = (one.Transform.Position - eye).XZDistance2();
        if (!one.IsHere && far2 < Comes * Comes) one.Come(GameWorld.Self?.trafficController?.Road);
        else if (one.IsHere && far2 > Goes * Goes) one.Leave();
    }
}
