namespace Kestrum;

/// <summary>What the player sticks onto his car with his own hands: a plate, a light, a toy.</summary>
public abstract class Fitting : GenericHeldProp
{
    [Handed] readonly IWithCar around = null!;

    /// <summary>What the main button does while he holds it.</summary>
    public Offer main = new();

    public override bool IsForFun => true;

    /// <summary>He got it for his car, and it has not been on one yet.</summary>
    public abstract bool IsNew { get; }

    /// <summary>He looks at a place for it.</summary>
    public abstract bool FitsOn(Entity? seen);

    /// <summary>What comes before that, there and at this moment; null when nothing does.</summary>
    public abstract Need? NeededFor(CarView car, PlayerState player);

    /// <summary>What he opens first, from where he stands; null when nothing is shut before it.</summary>
    public virtual DoorCarPart? ShutBefore(CarView car, Vector3 from) => null;

    /// <summary>There. False when it stays in his hand.</summary>
    public abstract bool Fit(CarView car, PlayerState player);

    /// <summary>Off the car, and where else it could go shows.</summary>
    public abstract void ComeOff(CarView? car);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        MiscUtils.SafeAdd(around.fittings, this);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        around.fittings.Remove(this);
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(main), main);
    }
}
