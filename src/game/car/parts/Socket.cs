namespace Kestrum;

/// <summary>Where a part hangs.</summary>
public class Socket : Component
{
    public Transform Root => Transform;
}

/// <summary>Where a wheel hangs.</summary>
public sealed class WheelRoot : Socket;
