namespace Kestrum;

/// <summary>Milk crates that went to see the town. One of them has the longest legs: she trots on when somebody comes for her, until she has seen enough.</summary>
public sealed class Quest4Logic : DeliveryLogic
{
    const int Trots = 2;
    const float Shies = 6, Farthest = 7, Nearest = 2, Stride = 0.9f, Wall = 0.5f, HopHeight = 0.14f, OverGround = 0.02f; // metres
    const float HopSeconds = 0.24f, Reads = 3.5f;

    public GenericHeldProp? restless;
    public SoundID? hop;

    int trotted;
    bool isTrotting;

    protected override void Begin()
    {
        base.Begin();
        if (restless != null && InYard.Contains(restless)) restless.Transform.Position = OnGround(restless, restless.Transform.Position);
        else trotted = Trots; // somebody has had her already
    }

    protected override void Watch()
    {
        base.Watch();
        if (isTrotting || trotted == Trots || restless is not { } crate || !crate.IsAlive() || crate.prop.isHeld || world.player is not { state.flags.IsInCar: false } player) return;
        Vector3 way = (crate.Transform.Position - player.Transform.Position) with { Y = 0 };
        if (way.Length() is > Shies or 0) return;
        trotted++;
        way = Vector3.Normalize(way);
        var walls = new HitFilter(LayerMask.All, WithTriggers: false, Except: crate.Object);
        float room = Stage.Physics.Ray(crate.Transform.Position + Wall * Vector3.UnitY, way, Farthest + Wall, walls, out Hit wall) ? wall.Distance - Wall : Farthest;
        if (room < Nearest) return;
        if (trotted == 1) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("quest_crates_trots", Reads, 1));
        StartRoutine(Trot(crate, way * Stride, (int)(room / Stride)));
    }

    IEnumerator<Wait> Trot(GenericHeldProp crate, Vector3 stride, int hops)
    {
        isTrotting = true;
        for (int i = 0; i < hops && crate.IsAlive() && !crate.prop.isHeld; i++)
        {
            Vector3 from = crate.Transform.Position, to = OnGround(crate, from + stride);
            for (float part = 0; part < 1 && crate.IsAlive() && !crate.prop.isHeld;)
            {
                part = MathF.Min(part + Stage.Clock.FrameSeconds / HopSeconds, 1);
                crate.Transform.Position = Vector3.Lerp(from, to, part) + 4 * part * (1 - part) * HopHeight * Vector3.UnitY;
                yield return Wait.Frame;
            }
            if (hop != null) SoundManager.Inst?.PlayAt(hop, to);
        }
        isTrotting = false;
    }

    Vector3 OnGround(GenericHeldProp crate, Vector3 place) =>
        Stage.Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 3, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: crate.Object), out Hit floor) ? floor.Point + OverGround * Vector3.UnitY : place;
}
