/*
 * Moves the player on foot and changes his height for crouching. Input only stores a direction;
 * Walk turns it into one move of the character controller for each call, with pace, load and fall
 * included. ToggleCrouch flips the state and starts a routine that blends the height, while
 * CanUpdateCrouchState tells beforehand whether there is room to stand up.
 */
namespace Kestrum;

public sealed partial class PlayerController
{
    /// <summary>
    /// Compared with the length of the input: a stick pushed halfway walks, but does not count
    /// towards running.
    /// </summary>
    const float WalksFrom = 0.1f, RunsFrom = 0.9f;
    /// <summary>
    /// Up to a weight of 2 nothing is lost, from 50 on the full 0.4. A weight of 26 gives (26 - 2)
    /// / 48 = 0.5 and so a pace of 0.8.
    /// </summary>
    const float LightLoad = 2, LoadRange = 48, SlowedBy = 0.4f;

    // Amounts that were given for each frame count for frames of this length.
    const float ReferenceFrame = 1f / 60;

    // Downward, in meters for each reference frame and second.
    const float GravityPerFrame = -0.5f;

    Vector2 inputDirection;
    Routine? crouching;
    float moveTimeElapsed, fallSpeed;

    public void OnMoveInput(Vector2 direction) => inputDirection = direction;
    public void SetDirection(Vector2 direction) => inputDirection = direction;
    public void OnCrouchInput() => QueueCommand(ECommand.Crouch);

    /// <summary>How much of his pace is left with this in his hands: 1 with a wrench, 0.6 with a door.</summary>
    internal static float PaceWith(float heldWeight) => 1 - SlowedBy * Math.Clamp((heldWeight - LightLoad) / LoadRange, 0, 1);

    public bool CanUpdateCrouchState()
    {
        if (state.flags.IsInCar) return false;
        if (!state.flags.IsCrouching) return true;
        Vector3 head = Transform.Position + Vector3.UnitY * (characterController.Height + 0.1f);
        // The ray starts 0.1 above his present height, so it ends 0.35 above standing height: from
        // 1.0 to 1.8 it starts at 1.1, runs 1.05 and ends at 2.15.
        float room = config.CharacterHeight - characterController.Height + 0.25f;
        if (!Stage.Physics.Ray(head, Vector3.UnitY, room, new HitFilter(LayerMask.All, WithTriggers: false, Except: Object), out _)) return true;
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("cant_stand_up"));
        return false;
    }

    /// <summary>
    /// Does not look for room overhead; ask CanUpdateCrouchState first.
    /// </summary>
    public void ToggleCrouch()
    {
        bool crouch = state.flags.IsCrouching = !state.flags.IsCrouching;
        if (crouch) state.flags.isMoving = false;
        state.commandsDirty = true;
        float height = crouch ? config.CharacterHeightCrouch : config.CharacterHeight;
        // Two routines would fight over the height; the new one goes on from whatever height the
        // old one had reached.
        crouching?.Stop();
        crouching = StartRoutine(ChangeHeight(height, height - config.CharacterHeight));
    }

    /// <summary>
    /// Stands him up at once, with no blending and no check for room.
    /// </summary>
    public void TransformStandingUp()
    {
        crouching?.Stop();
        state.flags.IsCrouching = false;
        SetHeight(config.CharacterHeight, 0);
    }

    void Walk(float seconds)
    {
        float wanted = inputDirection.Length();
        state.flags.IsWalking = wanted > WalksFrom;
        // Any frame below RunsFrom sets the time back to zero, so the wait before running starts
        // over.
        moveTimeElapsed = wanted >= RunsFrom ? moveTimeElapsed + seconds : 0;
        state.flags.isMoving = moveTimeElapsed > config.timeToStartRunning && !state.flags.IsCrouching;

        float speed = config.moveSpeed * world.Data.gpd.moveSpeedMultiplier * PaceWith(state.HeldWeight) * (state.flags.IsCrouching ? config.CrouchMoveSpeedMultiplier : 1);
        state.currentSpeed = speed * wanted;
        Vector3 way = (Transform.Right * inputDirection.X + Transform.Forward * inputDirection.Y) * (speed * seconds);
        characterController.Move(way - Vector3.UnitY * Fall(seconds), seconds);
    }

    float Fall(float seconds)
    {
        // Positive means downward. After one second in the air it is 0.5, which moves him 0.5 in a
        // frame of 1/60 second and 1 in a frame of 1/30.
        fallSpeed = characterController.IsGrounded ? 0 : fallSpeed - GravityPerFrame * seconds;
        return fallSpeed * seconds / ReferenceFrame;
    }

    IEnumerator<Wait> ChangeHeight(float height, float sink)
    {
        float fromHeight = characterController.Height, fromSink = rootCrouch.LocalPosition.Y;
        for (float elapsed = 0; elapsed < config.CrouchEnterTime; elapsed += Stage.Clock.FrameSeconds)
        {
            float share = elapsed / config.CrouchEnterTime;
            SetHeight(float.Lerp(fromHeight, height, share), float.Lerp(fromSink, sink, share));
            yield return Wait.Frame;
        }
        // The loop ends before the share reaches 1, so the exact values are set here; with an
        // enter time of 0 this is the only step.
        SetHeight(height, sink);
    }

    void SetHeight(float height, float sink)
    {
        characterController.Height = height;
        rootCrouch.LocalPosition = rootCrouch.LocalPosition with { Y = sink };
    }
}
