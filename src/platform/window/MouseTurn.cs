using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A mouse button went down or up, and where the pointer was then.</summary>
readonly record struct MouseTurn(Key Button, bool IsDown, Vector2 Place);
