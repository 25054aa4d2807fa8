namespace Kestrum;

/// <summary>The color that was ordered and the one in the gun, side by side, for whoever holds the gun.</summary>
public sealed class ColorMatchUI : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Authored] SceneObject plate = null!, closeEnough = null!;
    [Authored] Image wanted = null!, chosen = null!;

    (Color Wanted, Color Chosen)? shown;

    public void EveryFrame(float seconds)
    {
        PlayerController? player = world.player;
        (Color, Color)? now = player.IsAlive() && player.DoRaycast && player.state.entHeldMain is PaintGun gun && player.assembler?.Surfaces.SurfaceJob is { Work: SurfaceWork.Paint } job
            ? (job.Wanted, gun.Color) : null;
        if (now == shown) return;
        shown = now;
        plate.Active = now != null;
        if (now is not { } colors) return;
        (wanted.Color, chosen.Color) = colors;
        closeEnough.Active = new Brush { brushColor = colors.Item2 }.IsRight(colors.Item1);
    }
}
