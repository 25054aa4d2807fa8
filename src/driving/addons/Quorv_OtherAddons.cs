/*
 * Finds a car's optional parts in its object tree and hands them their start, their switch and
 * their turn in each update. The properties search and cache; Init reads them and so fills the
 * fields behind them. Step and QuorvUpdate then go by those fields, with Foot as the exception, so
 * Init has to come first for the parts to run.
 */
namespace Kestrum;

/// <summary>What a car may have or not: nitro, dials that move, a limiter, exhausts, a hitch.</summary>
public sealed class Quorv_OtherAddons : Component
{
    Quorv_Nos? nos;
    Quorv_Limiter? limiter;
    GentleFoot? foot;
    CarDials? dashboard;
    Quorv_Exhausts? exhausts;
    Quorv_Recorder? recorder;
    Quorv_Exterior_Cameras? exteriorCameras;
    Quorv_TrailerAttacher? trailerAttacher;

    /// <summary>
    /// Only a hit is kept: when the tree holds no such part, the next read searches it again.
    /// Inactive objects count too, so a part that is switched off can still be found and started.
    /// </summary>
    public Quorv_Nos? Nos => nos ??= Object.GetInTree<Quorv_Nos>(includeInactive: true);
    public Quorv_Limiter? Limiter => limiter ??= Object.GetInTree<Quorv_Limiter>(includeInactive: true);
    public GentleFoot? Foot => foot ??= Object.GetInTree<GentleFoot>(includeInactive: true);
    public CarDials? Dashboard => dashboard ??= Object.GetInTree<CarDials>(includeInactive: true);
    public Quorv_Exhausts? Exhausts => exhausts ??= Object.GetInTree<Quorv_Exhausts>(includeInactive: true);
    public Quorv_Recorder? Recorder => recorder ??= Object.GetInTree<Quorv_Recorder>(includeInactive: true);

    public Quorv_Exterior_Cameras? ExteriorCameras => exteriorCameras ??= Object.GetInTree<Quorv_Exterior_Cameras>(includeInactive: true);

    public Quorv_TrailerAttacher? TrailerAttacher => trailerAttacher ??= Object.GetInTree<Quorv_TrailerAttacher>(includeInactive: true);

    public void Init(Quorv_CarController car, bool active)
    {
        Enabled = active;
        Nos?.Init(car, active);
        Limiter?.Init(car, active);
        Foot?.Init(active);
        Dashboard?.Init(car, active);
        Exhausts?.Init(car, active);
        Recorder?.Init(car, active);
        ExteriorCameras?.Init(car, active);
        if (TrailerAttacher != null) TrailerAttacher.Enabled = active;
    }

    public void TurnOn(bool active)
    {
        Enabled = active;
        if (Nos != null) Nos.Enabled = active;
        if (Limiter != null) Limiter.Enabled = active;
        if (Foot != null) Foot.Enabled = active;
        if (Dashboard != null) Dashboard.Enabled = active;
        // The exhausts get a call instead of a plain switch, because their TurnOn also looks for a
        // missing piece and decides which pipes may run.
        Exhausts?.TurnOn(active);
        if (Recorder != null) Recorder.Enabled = active;
        if (ExteriorCameras != null) ExteriorCameras.Enabled = active;
        if (TrailerAttacher != null) TrailerAttacher.Enabled = active;
    }

    /// <summary>What changes how the car drives. Few cars have all of it: looking for the rest in each step would cost more than driving with it.</summary>
    internal void Step(Quorv_CarController car, float seconds)
    {
        // Reads the field, not the property, so a car without nitro costs one null check here
        // instead of a search.
        if (nos is { IsRunning: true }) nos.QuorvUpdate(car, seconds);
        if (limiter is { IsRunning: true }) limiter.QuorvUpdate(car);
        // Goes through the property, so a GentleFoot added after Init is still picked up; without
        // one, the tree is searched in each step.
        if (Foot is { IsRunning: true } gentle) gentle.Step(car);
        if (recorder is { IsRunning: true }) recorder.Step(car);
        if (trailerAttacher is { IsRunning: true }) trailerAttacher.QuorvUpdate(car, seconds);
    }

    /// <summary>What one sees of it.</summary>
    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        if (dashboard is { IsRunning: true }) dashboard.QuorvUpdate(car);
        if (exhausts is { IsRunning: true }) exhausts.QuorvUpdate(car, seconds);
    }
}
