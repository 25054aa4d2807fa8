using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A finger on the screen; the first one is 0. Positions are pixels from the lower left corner.</summary>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta);

/// <summary>What the player used last, for showing the right keys on screen.</summary>
public enum InputDevice { Keyboard, Gamepad, Touch }
