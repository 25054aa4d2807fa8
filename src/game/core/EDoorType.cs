/*
 * Openings of a car, numbered from Door, 0, to FuelCap, 3.
 */
namespace Kestrum;

public enum EDoorType { Door, Hood, Trunk, FuelCap }
