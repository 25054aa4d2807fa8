namespace Kestrum;

/// <summary>Turns his view: where he wants to look, or where somebody wants him to.</summary>
public sealed class PlayerHead(PlayerController player)
{
    const float GreatestSwipe = 300, NearestFocus = 0.1f;

    /// <summary>In degrees: who looks down farther than that sees only the floor, and with what he took from there he looks so far down. A hand on a mouse never rests quite.</summary>
    const float AtFloor = 30, BeforeHim = 14, Fidgets = 2;

    /// <summary>In seconds.</summary>
    const float ComesUp = 0.7f;

    Vector2 deltaRotation, pendingTurn;
    float pitch, goesUp, upSince = ComesUp, fidgeted;
    Transform? focusTarget;
    float maxDistanceToFocus = 3;

    /// <summary>How eagerly the view follows what it shall focus on.</summary>
    public float snapSpeed = 4;

    internal float DegreesPerPixel => player.world.Data.gpd.rotationSpeedMultiplier * player.config.LookRotationSensitivityMax * PlayerLegs.ReferenceFrame;

    public void OnRotateInput(Vector2 pixels) => deltaRotation += pixels;
    public void SetRotation(Vector2 pixels) => deltaRotation = pixels;

    /// <summary>Draws the view there, as long as the player does nothing himself.</summary>
    public void FocusOn(Transform? target, float maxDistance) => (focusTarget, maxDistanceToFocus) = (target, maxDistance);
    public void StopFocus() => focusTarget = null;

    public void StopFocusIfTarget(Transform target)
    {
        if (focusTarget == target) StopFocus();
    }

    internal bool IsTurning => pendingTurn.LengthSquared() > 1;

    internal void StopLooking() => (deltaRotation, pendingTurn, upSince) = (Vector2.Zero, Vector2.Zero, ComesUp);

    /// <summary>From the floor, unless he looks elsewhere himself.</summary>
    internal void LookUp()
    {
        if (pitch > AtFloor) (goesUp, upSince, fidgeted) = (pitch - BeforeHim, 0, 0);
    }

    /// <summary>As if he had looked there himself.</summary>
    internal void TurnTo(Vector3 place)
    {
        upSince = ComesUp;
        (float yaw, float down) = AnglesTo(place - player.rotatable.Position);
        pendingTurn = new Vector2(MathF.IEEERemainder(yaw - player.Transform.WorldAngles.Y, 360), down - pitch);
    }

    /// <param name="down">In degrees.</param>
    internal void LookAhead(float down = 0)
    {
        StopLooking();
        pitch = down;
        player.rotatable.LocalRotation = Angles.ToRotation(new Vector3(pitch, 0, 0));
    }

    /// <summary>Before anybody sees through his eyes again.</summary>
    internal void LookAtOnce(Vector3 place)
    {
        (float yaw, float down) = AnglesTo(place - player.rotatable.Position);
        player.Transform.Rotation = Angles.ToRotation(new Vector3(0, yaw, 0));
        LookAhead(down);
    }

    internal void Turn(float seconds)
    {
        if (deltaRotation.Length() > GreatestSwipe) deltaRotation = Vector2.Normalize(deltaRotation) * GreatestSwipe;
        // A mouse reports a way, not a speed: the frame's length must not count.
        pendingTurn += deltaRotation * DegreesPerPixel;
        if ((fidgeted += deltaRotation.Length() * DegreesPerPixel) > Fidgets) upSince = ComesUp;
        deltaRotation = Vector2.Zero;
        Vector2 turn = pendingTurn * (1 - MathF.Exp(-player.config.SmoothRotation * seconds));
        pendingTurn -= turn;

        float yaw = player.Transform.WorldAngles.Y + turn.X;
        pitch = Math.Clamp(pitch + turn.Y - RiseIn(seconds), player.config.BottomAngleClamp, player.config.TopAngleClamp);
        if (focusTarget?.Object.IsAlive() == true && player.Legs.inputDirection == Vector2.Zero && turn.LengthSquared() < 1e-6f) Focus(ref yaw, seconds);
        player.Transform.Rotation = Angles.ToRotation(new Vector3(0, yaw, 0));
        player.rotatable.LocalRotation = Angles.ToRotation(new Vector3(pitch, 0, 0));
    }

    float RiseIn(float seconds)
    {
        if (upSince >= ComesUp) return 0;
        float before = Ease.InOutSine.At(upSince / ComesUp);
        upSince = MathF.Min(upSince + seconds, ComesUp);
        return goesUp * (Ease.InOutSine.At(upSince / ComesUp) - before);
    }

    static (float Yaw, float Down) AnglesTo(Vector3 way) => (MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, -MathF.Asin(way.Y / way.Length()) * 180 / MathF.PI);

    void Focus(ref float yaw, float seconds)
    {
        Vector3 way = focusTarget!.Position - player.rotatable.Position;
        float distance = way.Length();
        if (distance < NearestFocus || distance > maxDistanceToFocus) return;
        float share = Math.Min(snapSpeed * seconds, 1);
        (float toYaw, float toPitch) = AnglesTo(way);
        yaw += MathF.IEEERemainder(toYaw - yaw, 360) * share;
        pitch += (toPitch - pitch) * share;
    }
}
