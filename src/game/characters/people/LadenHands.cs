namespace Kestrum;

/// <summary>Somebody's hands lie round what he carries, as the player's lie round his.</summary>
public sealed class LadenHands : Component, IEveryFrame
{
    const float TakeHold = 0.4f, LetsGo = 0.25f;

    /// <summary>From where he would see it, if he were the player: lower, so that it is before his belly.</summary>
    public Transform eyes = null!;
    public Reach left = null!, right = null!;

    /// <summary>The middle of what a closed hand holds.</summary>
    public Transform gripLeft = null!, gripRight = null!;

    bool isHolding;
    float weight;

    public void CloseRound(MainCarPart part)
    {
        HeldCarPart held = part.heldPart;
        if (HandGrip.On(part.Object, held.heldPosition, held.heldAngles, held.heldScale, held.grip) is not { } grips) return;
        Lay(left, gripLeft, grips.Left);
        Lay(right, gripRight, grips.Right);
        isHolding = true;
    }

    public void LetGo() => isHolding = false;

    public void EveryFrame(float seconds)
    {
        if (!isHolding && weight <= 0) return;
        weight = isHolding ? MathF.Min(weight + seconds / TakeHold, 1) : MathF.Max(weight - seconds / LetsGo, 0);
        left.Weight = right.Weight = Ease.InOutSine.At(weight);
    }

    void Lay(Reach hand, Transform inHand, HandGrip grip)
    {
        (Vector3 place, Quaternion turn) = grip.WristFor(inHand);
        (hand.Target ??= eyes.Object.AddChild("hand").Transform).SetLocalPose(place, turn);
    }
}
