/*
 * Plays short movements, smoke and sound in answer to a part that was fitted. To reads from the
 * PartFit which of them apply and starts a routine for each, so they run side by side. Each
 * routine ends by itself; those that turn something remember its rest and put it back.
 */
namespace Kestrum;

/// <summary>A car that is being built shows what it can do with a new part: needles jump, wipers sweep once, the wheels follow the steering wheel.</summary>
public sealed class CarAnswers(CarView car)
{
    const float SweepSeconds = 0.9f, SteerSeconds = 1.2f, SteerDegrees = 24, TurnsOfWheel = 3, PuffSeconds = 5;

    public void To(PartFit fit)
    {
        // The routines would fight over the wheels and needles with a car that really runs.
        if (car.IsDriving || car.State.engineRunning) return;
        if (fit.steers) car.StartRoutine(Steer());
        if (fit.puffs != null) Breathe(fit.puffs);
        // Steering and smoke come before this, as they need no power; sweeps and sound do.
        if (!car.Lights.HasPower) return;
        foreach (string name in fit.sweeps)
            if (car.visibleRoot.FindBelow(name) is { } thing && thing.Get<Extras>() is { } notes)
                car.StartRoutine(Sweep(thing.Transform, Vector3.Normalize(notes.Axis("axis")), notes.Number("sweep")));
        if (fit.answer != null) car.StartRoutine(Sound(fit));
    }

    /// <summary>Out of its exhaust, once.</summary>
    public void Breathe(Template smoke)
    {
        if (car.visibleRoot.FindBelow("exhaust tip") is { } tip) car.StartRoutine(Puff(smoke, tip));
    }

    /// <summary>There and back.</summary>
    static IEnumerator<Wait> Sweep(Transform thing, Vector3 axis, float degrees)
    {
        Quaternion rest = thing.LocalRotation;
        for (float spent = 0; spent < SweepSeconds && thing.Object.IsAlive(); spent += thing.Object.Stage.Clock.FrameSeconds)
        {
            // The cosine gives a soft start and end: 0 at first, the full degrees after 0.45
            // seconds, 0 again at 0.9. Reckoned from rest each time, so no error adds up.
            thing.LocalRotation = rest * About(axis, degrees * (1 - MathF.Cos(spent / SweepSeconds * MathF.Tau)) / 2);
            yield return Wait.Frame;
        }
        // The last frame rarely falls on the very end, so the rest is set exactly.
        if (thing.Object.IsAlive()) thing.LocalRotation = rest;
    }

    /// <summary>To the left, to the right, and straight again.</summary>
    IEnumerator<Wait> Steer()
    {
        // Stays null when no steering wheel is found on its column; then only the road wheels
        // turn.
        Transform? column = null;
        (Quaternion rest, Vector3 axis) = (Quaternion.Identity, default);
        if (car.visibleRoot.FindBelow("steering wheel") is { Parent: { Name: SteeringWheelMaker.Column } turning } wheel && wheel.Get<Extras>() is { } notes)
            (column, rest, axis) = (turning.Transform, turning.Transform.LocalRotation, Vector3.Normalize(notes.Axis("axis")));
        for (float spent = 0; spent < SteerSeconds && !car.IsDriving; spent += car.Stage.Clock.FrameSeconds)
        {
            // The first sine swings to both sides, the second fades it in and out. After 0.3
            // seconds, a quarter of the way, that is 24 * 1 * 0.71, about 17 degrees, and about 51
            // at the steering wheel.
            float share = spent / SteerSeconds, degrees = SteerDegrees * MathF.Sin(share * MathF.Tau) * MathF.Sin(share * MathF.PI);
            column?.LocalRotation = rest * About(axis, degrees * TurnsOfWheel);
            car.springs.Steer(degrees);
            yield return Wait.Frame;
        }
        column?.LocalRotation = rest;
        // Once somebody drives, the steering is his and must not be set straight.
        if (!car.IsDriving) car.springs.Steer(0);
    }

    static IEnumerator<Wait> Sound(PartFit fit)
    {
        PlayingSound? sound = SoundManager.Inst?.Play(fit.answer, loop: false);
        yield return Wait.Seconds(fit.answerSeconds);
        sound?.Stop();
    }

    /// <summary>Out of its open end.</summary>
    IEnumerator<Wait> Puff(Template smoke, SceneObject tip)
    {
        SceneObject cloud = smoke.Spawn(car.visibleRoot);
        // Placed at the tip, but turned half round from the car instead of following the tip's own
        // rotation.
        cloud.Transform.SetPose(tip.Transform.Position, car.visibleRoot.Transform.Rotation * About(Vector3.UnitY, 180));
        yield return Wait.Seconds(PuffSeconds);
        // The cloud hangs below the car's root and may be gone before its five seconds are over.
        if (cloud.IsAlive()) cloud.Destroy();
    }

    static Quaternion About(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, degrees * (MathF.PI / 180));
}
