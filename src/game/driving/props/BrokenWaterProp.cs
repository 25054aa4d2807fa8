namespace Kestrum;

/// <summary>A hydrant. The lake has gone, but the pipes have not heard of it.</summary>
public sealed class BrokenWaterProp : BrokenProp
{
    SceneObject? water;

    public Template waterDropsParticles = null!;
    public Transform spawnPoint = null!;

    protected override void OnStarted() => _afterBreakCallback = StartWater;

    public void StartWater()
    {
        if (water.IsAlive()) water.Active = true;
        else water = waterDropsParticles.Spawn(spawnPoint.Object);
    }

    public override void PutUpAgain()
    {
        if (water.IsAlive()) water.Active = false;
        base.PutUpAgain();
    }
}
