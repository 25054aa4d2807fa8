namespace Kestrum;

/// <summary>The body of a car: what is looked at where no part is.</summary>
public sealed class CarBase : Entity
{
    /// <summary>What an order wants done to it.</summary>
    public bool paintable, polishable;

    /// <summary>Only on a customer's car.</summary>
    [NotAuthored] public PaintCanvas? paintCanvas { get; set; }
}
