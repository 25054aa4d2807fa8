namespace Kestrum;

/// <summary>Whoever waits beside the work steps out of the way of somebody who walks against him, and comes back when that is over.</summary>
sealed class MakesWay(Transform stands, Animator body)
{
    // In meters, from the middle of one to that of the other.
    const float TooNear = 0.85f, Gone = 1.9f;

    const float Step = 0.9f, Walks = 1.25f; // meters, and meters a second
    const int Ways = 12;

    static readonly Vector3 room = new(0.5f, 1.5f, 0.5f), aboveFloor = new(0, 0.95f, 0);

    readonly Vector3 home = stands.Position;
    readonly Collider[] found = new Collider[1];
    Vector3 goal = stands.Position;

    public void Before(PlayerController player, float seconds)
    {
        Vector3 place = player.Transform.Position;
        if (player.state.flags.IsWalking && (stands.Position - place).XZDistance2() < TooNear * TooNear) goal = FindPlace(place, player.Transform.Forward);
        else if ((home - place).XZDistance2() > Gone * Gone) goal = home;
        Vector3 left = goal - stands.Position;
        bool walks = left != default;
        body.Set("Running", walks);
        body.Set("speed", walks ? Walks : 0);
        if (walks) stands.Position = left.Length() <= Walks * seconds ? goal : stands.Position + Vector3.Normalize(left) * (Walks * seconds);
    }

    /// <summary>As far as one step leads from where he is going.</summary>
    Vector3 FindPlace(Vector3 from, Vector3 ahead)
    {
        (Vector3 best, float most) = (goal, 0);
        for (int i = 0; i < Ways; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / Ways);
            Vector3 there = home + Step * new Vector3(sine, 0, cosine);
            float aside = Vector3.Cross(there - from, ahead).Length();
            if (aside <= most || Vector3.Dot(there - stands.Position, from - stands.Position) > 0 || stands.Object.Stage.Physics.OverlapBox(there + aboveFloor, room, Quaternion.Identity, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: stands.Object), found) > 0) continue;
            (best, most) = (there, aside);
        }
        return best;
    }
}
