namespace Kestrum;

/// <summary>
/// The small movements of a head: it nods with each step, dips on landing and when something heavy arrives in the hands or
/// leaves them. So small that one only notices when it is missing.
/// </summary>
public sealed class HeadBob : Component, ILateFrame
{
    const float StepLength = 0.75f, Height = 0.009f, Sideways = 0.006f, Calm = 6;
    const float Stiffness = 130, Damping = 16, LandingDip = 0.25f, LoadDip = 0.006f, GreatestDip = 0.9f;

    PlayerController? player;
    Vector3 lastPosition;
    float walked, walking, dip, dipSpeed, lastWeight, fallSpeed;
    bool wasGrounded = true;

    public override int FrameOrder => -45;

    public void LateFrame(float seconds)
    {
        player ??= Object.GetUpwards<PlayerController>()!;
        if (seconds <= 0) return;
        if (player.state.flags.IsInCar)
        {
            Transform.LocalPosition = Vector3.Zero;
            lastPosition = player.Transform.Position;
            return;
        }
        NoticeSteps(seconds);
        NoticeJolts(seconds);
        float step = walked / StepLength * MathF.PI;
        Transform.LocalPosition = new Vector3(MathF.Sin(step) * Sideways * walking, -MathF.Abs(MathF.Cos(step)) * Height * walking + dip, 0);
    }

    void NoticeSteps(float seconds)
    {
        Vector3 way = player!.Transform.Position - lastPosition;
        lastPosition = player.Transform.Position;
        fallSpeed = way.Y / seconds;
        float length = way.XZDistance();
        bool walks = length is > 1e-4f and < 1 && player.characterController.IsGrounded;
        if (walks) walked += length;
        walking += ((walks ? 1 : 0) - walking) * (1 - MathF.Exp(-Calm * seconds));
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
