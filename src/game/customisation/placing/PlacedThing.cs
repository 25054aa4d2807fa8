namespace Kestrum;

/// <summary>What can be done with a thing beside moving it about.</summary>
[Flags]
public enum EPlacingTools { None = 0, Turn = 1, Tilt = 2, Depth = 4, Size = 8, Copies = 16 }

/// <summary>Something that the player moves about on his car. How, depends on what holds it.</summary>
public abstract class PlacedThing(Transform thing)
{
    protected const float Reach = 9;

    public Transform Transform { get; } = thing;
    public abstract EPlacingTools Tools { get; }

    /// <summary>In the cabin one looks from a seat, everywhere else from outside.</summary>
    public virtual bool IsInCabin => false;

    /// <summary>What one looks at.</summary>
    public virtual Vector3 Middle => Transform.Position;

    /// <summary>Where one stands to see it, from its place in the world; none where it can be seen from everywhere.</summary>
    public virtual Vector3? SeenFrom => null;

    /// <summary>To where he points; nowhere, if it would not hold there.</summary>
    public abstract void MoveAlong(Vector3 from, Vector3 way);

    /// <summary>In degrees: nodding, leaning, and round the way it faces.</summary>
    public abstract void Turn(Vector3 degrees);
    public virtual void Push(float meters) { }
    public virtual void Grow(float share) { }

    /// <summary>As it was when it was put there.</summary>
    public abstract void Reset();

    /// <summary>What that is called.</summary>
    public virtual string ResetWord => "placing_reset";
}
