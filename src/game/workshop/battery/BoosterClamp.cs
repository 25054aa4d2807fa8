namespace Kestrum;

/// <summary>One of the two clamps: in the hand, on a terminal, or back at the charger.</summary>
public sealed class BoosterClamp : Component
{
    const float MoveTime = 0.35f, OpenAnimTime = 0.65f, Grip = 0.4f;

    public List<Transform> jaws = [];

    /// <summary>How far they open, in degrees; the second one the other way.</summary>
    public float openAngle = 24;
    public Vector3 holdPos, holdEulers;

    /// <summary>Where it rests at the charger.</summary>
    public Transform home = null!;

    public void PickupToPlayer(Transform hold)
    {
        MoveTo(hold, holdPos, holdEulers, 0);
        Open(1);
    }

    public void Drop()
    {
        MoveTo(home, Vector3.Zero, Vector3.Zero, 0);
        Open(0);
    }

    public void ConnectTo(Transform terminal, float delay)
    {
        MoveTo(terminal, Vector3.Zero, Vector3.Zero, delay);
        Open(Grip);
    }

    void MoveTo(Transform parent, Vector3 position, Vector3 angles, float delay)
    {
        Stage.Tweens.Kill(Object);
        Object.SetParent(parent.Object);
        Stage.Tweens.Sequence(Object).Pause(delay).Append(Transform.MoveLocallyTo(position, MoveTime)).Join(Transform.TurnLocallyTo(angles, MoveTime));
    }

    void Open(float share)
    {
        for (int i = 0; i < jaws.Count; i++)
        {
            Stage.Tweens.Kill(jaws[i].Object);
            jaws[i].TurnLocallyTo(new Vector3(0, openAngle * share * (i == 0 ? 1 : -1), 0), OpenAnimTime);
        }
    }
}
