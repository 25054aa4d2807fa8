namespace Kestrum;

/// <summary>Gives what the player carries its weight: it follows his look a little late, and rocks with his steps.</summary>
public sealed class HandSway : Component, ILateFrame
{
    const float LightLag = 0.05f, HeavyLag = 0.14f, HeaviestWeight = 50; // seconds behind the look
    const float GreatestLag = 14; // degrees
    const float LightRock = 0.006f, HeavyRock = 0.018f;
    const float Calm = 8; // how fast the rocking dies away, a second
    const float HeavyHangs = 0.045f, Gives = 5; // meters lower, and how fast a second
    const float ArmLength = 0.85f, Hand = 0.1f, Bends = 12, Sinks = 0.35f;

    static readonly LayerMask hard = LayerMask.Of(Layer.Default);

    PlayerController? player;
    Vector3 lastAngles, lastPosition;
    Vector2 lag;
    float steps, rocking, bent, hangs;

    /// <summary>After the player has turned, before anything looks at where his hands are.</summary>
    public override int FrameOrder => -40;

    public void LateFrame(float seconds)
    {
        player ??= Object.GetUpwards<PlayerController>()!;
        if (seconds <= 0) return;
        float load = Math.Min(player.state.HeldWeight / HeaviestWeight, 1);
        Lag(seconds, float.Lerp(LightLag, HeavyLag, load));
        bent += (ReachesInto() - bent) * (1 - MathF.Exp(-Bends * seconds));
        hangs += (HeavyHangs * load - hangs) * (1 - MathF.Exp(-Gives * seconds));
        Rock(seconds, float.Lerp(LightRock, HeavyRock, load));
    }

    void Lag(float seconds, float behind)
    {
        Vector3 angles = Object.Parent!.Transform.WorldAngles;
        var speed = new Vector2(MathF.IEEERemainder(angles.X - lastAngles.X, 360), MathF.IEEERemainder(angles.Y - lastAngles.Y, 360)) / seconds;
        lastAngles = angles;
        Vector2 wanted = Vector2.Clamp(-speed * behind, new Vector2(-GreatestLag), new Vector2(GreatestLag));
        lag += (wanted - lag) * (1 - MathF.Exp(-seconds / behind));
        Transform.LocalAngles = new Vector3(lag.X, lag.Y, 0);
    }

    void Rock(float seconds, float height)
    {
        Vector3 position = player!.Transform.Position;
        float way = (position - lastPosition).XZDistance();
        lastPosition = position;
        bool isWarp = way > 1;
        if (!isWarp) steps += way / Footsteps.StrideAt(way / seconds);
        rocking += ((isWarp || way < 1e-4f ? 0 : 1) - rocking) * (1 - MathF.Exp(-Calm * seconds));
        float step = steps * MathF.PI;
        Transform.LocalPosition = new Vector3(MathF.Sin(step) * height * 0.6f, -MathF.Abs(MathF.Cos(step)) * height, 0) * rocking - new Vector3(0, Sinks, 1) * bent - new Vector3(0, hangs, 0);
    }

    /// <summary>How far his hands would go into a post or a wall, if he did not bend his arms. What <see cref="CarriedThings"/> shows before them stays in sight.</summary>
    float ReachesInto()
    {
        if (!player!.DoMove || player.state.flags.IsInCar || player.animator is { handsMesh.IsBeforeAll: true }) return 0;
        Transform head = Object.Parent!.Transform;
        return Stage.Physics.SphereCast(head.Position, Hand, head.Forward, ArmLength, new HitFilter(hard, WithTriggers: false, Except: player.Object), out Hit hit) ? ArmLength - hit.Distance : 0;
    }
}
