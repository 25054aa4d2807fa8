namespace Kestrum;

/// <summary>In the scene of a car: makes it.</summary>
public interface IBringsCar
{
    ECarID Car { get; }
}
