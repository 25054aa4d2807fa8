namespace Kestrum;

/// <summary>
/// The small movements of a head: it nods with each step, dips on landing and when something heavy arrives in the hands or
/// leaves them. So small that one only notices when it is missing.
/// </summary>
public sealed class HeadBob : Component, ILateFrame
{
    const float Height = 0.009f, Sideways = 0.006f, Calm = 6;
    const float Strolls = 1.6f, Harder = 0.3f; // meters a second, and for each one more
    const float Wider = 0.06f, RunsUp = 2.5f; // of the picture, a second
    const float Stiffness = 130, Damping = 16, LandingDip = 0.25f, LoadDip = 0.006f, GreatestDip = 0.9f;

    PlayerController? player;
    Vector3 lastPosition;
    float steps, walking, pace, runs, dip, dipSpeed, lastWeight, fallSpeed;
    bool wasGrounded = true;

    public override int FrameOrder => -45;

    public void LateFrame(float seconds)
    {
        player ??= Object.GetUpwards<PlayerController>()!;
        if (seconds <= 0) return;
        SeeMore(seconds);
        if (player.state.flags.IsInCar)
        {
            Transform.LocalPosition = Vector3.Zero;
            lastPosition = player.Transform.Position;
            return;
        }
        NoticeSteps(seconds);
        NoticeJolts(seconds);
        float step = steps * MathF.PI, nods = walking * (1 + Harder * MathF.Max(pace - Strolls, 0));
        Transform.LocalPosition = new Vector3(MathF.Sin(step) * Sideways * nods, -MathF.Abs(MathF.Cos(step)) * Height * nods + dip, 0);
    }

    void NoticeSteps(float seconds)
    {
        Vector3 way = player!.Transform.Position - lastPosition;
        lastPosition = player.Transform.Position;
        fallSpeed = way.Y / seconds;
        float length = way.XZDistance();
        bool walks = length is > 1e-4f and < 1 && player.characterController.IsGrounded;
        if (walks) steps += length / Footsteps.StrideAt(length / seconds);
        pace += ((walks ? length / seconds : 0) - pace) * (1 - MathF.Exp(-Calm * seconds));
        walking += ((walks ? 1 : 0) - walking) * (1 - MathF.Exp(-Calm * seconds));
    }

    /// <summary>Among parts and tools the picture stays as it is.</summary>
    void SeeMore(float seconds)
    {
        float before = runs;
        runs = Smooth.Towards(runs, player!.state.flags.isMoving && !player.IsInWorkshop ? 1 : 0, RunsUp * seconds);
        if (runs != before) player.camera.Widen(1 + Wider * runs * runs * (3 - 2 * runs));
    }

    void NoticeJolts(float seconds)
    {
        bool isGrounded = player!.characterController.IsGrounded;
        if (isGrounded && !wasGrounded) dipSpeed += MathF.Max(fallSpeed * LandingDip, -GreatestDip);
        wasGrounded = isGrounded;

        float weight = player.state.HeldWeight;
        if (weight != lastWeight) dipSpeed -= Math.Clamp((weight - lastWeight) * LoadDip, -GreatestDip / 2, GreatestDip / 2);
        lastWeight = weight;

        float step = MathF.Min(seconds, 0.03f);
        dipSpeed -= (dip * Stiffness + dipSpeed * Damping) * step;
        dip += dipSpeed * step;
    }
}
