using Jitter2.Dynamics;

namespace Kestrum.Platform;

/// <summary>Who moves, or may move before long; all others cost nothing.</summary>
public sealed partial class Physics
{
    static readonly Comparison<Body> byOrder = static (a, b) => a.Order.CompareTo(b.Order);

    readonly List<Body> stirred = [];
    int lastOrder;
    bool isInOrder = true;

    /// <summary>Also while the stirred ones are gone through: whoever is carried along comes after its carrier.</summary>
    internal void Stir(Body body)
    {
        if (body.IsStirred) return;
        body.IsStirred = true;
        isInOrder &= stirred.Count == 0 || stirred[^1].Order < body.Order;
        stirred.Add(body);
        contacts.Wake();
    }

    void StirAwake()
    {
        foreach (RigidBody awake in World.RigidBodies.Active)
            if (awake.Tag is Body { IsStirred: false } body)
                Stir(body);
    }

    void KeepOrder()
    {
        if (!isInOrder) stirred.Sort(byOrder);
        isInOrder = true;
    }

    void LetRest()
    {
        int kept = 0;
        for (int i = 0; i < stirred.Count; i++)
        {
            Body body = stirred[i];
            if (body.CanRest) body.IsStirred = false;
            else stirred[kept++] = body;
        }
        stirred.RemoveRange(kept, stirred.Count - kept);
    }
}
