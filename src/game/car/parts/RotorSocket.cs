namespace Kestrum;

/// <summary>Carries what rides up and down with a wheel, such as its brake.</summary>
public sealed class RotorSocket : Socket
{
    public bool isLeft;
}

/// <summary>Carries what also turns with the steering.</summary>
public sealed class SteeringSocket : Socket
{
    public bool isLeft;
}
