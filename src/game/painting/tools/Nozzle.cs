namespace Kestrum;

/// <summary>What can be put on a <see cref="PaintGun"/>, and what that leaves then.</summary>
[Authored]
public sealed class Nozzle
{
    public Sprite icon = null!;
    public Brush brush = new();
}
