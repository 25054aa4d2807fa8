namespace Kestrum;

public enum DeformationMode { Accurate, Fast }

/// <summary>Dents what is hit, breaks lamps, bends wheels, and lets parts come loose. All of it can be repaired.</summary>
public sealed class Quorv_Damage : Component
{
    const float ImpulseForOne = 7500, HardestHit = 10, WreckedBy = 2.5f;
    const float PushedBy = 0.1f, WheelPushedBy = 0.02f; // metres for each unit of force
    const float LampBreaks = 0.8f; // of such units, where the lamp is: nobody loses one by parking
    const float PerSecond = 5, LongestDeforming = 1;
    const float FeelsPull = 25, UntilQuiet = 5; // km/h, and seconds in which a crash is rich in other news
    static readonly Bounds nowhere = new(new(0, 1000, 0), new(0, 1000, 0));
    /// <summary>In metres: what is so wide is held at both ends, such as a bumper.</summary>
    const float HeldAtEnds = 1.2f;

    // More would take long to bend again, and hardly show.
    const int MostHits = 24;

    /// <summary>In such units: at about 50 km/h a wall shakes the whole car.</summary>
    const float ShakesAll = 2;
    const float AccelerationFollows = 12, HardestPull = 60;

    /// <summary>Only what is on these layers does harm.</summary>
    public LayerMask damageFilter = LayerMask.All;

    /// <summary>No corner and no wheel moves further than this from where it was, in metres; 0 is no limit.</summary>
    public float maximumDamage = 0.5f;
    public DeformationMode deformationMode = DeformationMode.Fast;
    public float deformationRadius = 0.75f;
    public float deformationMultiplier = 1;
    public float minimumCollisionImpulse = 0.5f;

    /// <summary>A repair that goes bit by bit is done when all is as near as this to where it was, in metres.</summary>
    public float minimumVertDistanceForDamagedMesh = 0.002f;
    public bool meshDeformation = true, wheelDamage = true, wheelDetachment = true, lightDamage = true, partDamage = true;
    public float wheelDamageRadius = 0.75f, wheelDamageMultiplier = 1;
    public float lightDamageRadius = 0.75f, lightDamageMultiplier = 1;
    public float partDamageMultiplier = 1;
    [Authored] readonly List<DetachablePartConfig> detachableParts = [];

    /// <summary>Whoever sets it has the car repaired from the next frame on.</summary>
    [NotAuthored] public bool repairNow;

    readonly Blow blow = new();
    readonly List<SavedHit> hits = [];
    readonly Dictionary<MeshView, DentedPanel> dented = [];
    readonly List<BentWheel> wheels = [];
    readonly List<Quorv_DetachablePart> parts = [];
    readonly List<MeshView> views = [];
    Task bending = Task.CompletedTask;
    Vector3 lastVelocity, acceleration;
    float deformationTime;
    double hitAt;
    bool isPullTold;

    /// <summary>How many there were before the first of those that are kept, so that each has a number of its own.</summary>
    int hitsBefore;

    public Quorv_CarController? CarController { get; private set; }
    public IReadOnlyList<Quorv_DetachablePart> Parts => parts;

    /// <summary>All that did harm since the last repair, as the car saw it.</summary>
    public IReadOnlyList<SavedHit> Hits => hits;
    public bool IsDented => !repaired;

    /// <summary>Nobody can overlook it.</summary>
    public bool IsWreck
    {
        get
        {
            float harm = 0;
            foreach (SavedHit hit in hits) harm += hit.force;
            return harm >= WreckedBy || parts.Exists(static part => part.broken);
        }
    }

    public bool repaired { get; private set; } = true;
    public bool deformingNow { get; private set; }

    /// <summary>Where the last hit that did harm met the car.</summary>
    public Vector3 contactPoint { get; private set; }

    public void Init(Quorv_CarController car, bool enabled)
    {
        CarController = car;
        Enabled = enabled;
        if (parts.Count == 0) Quorv_DetachablePart.Collect(detachableParts, car, parts);
        if (wheels.Count == 0) wheels.AddRange(car.AllWheelColliders.Select(wheel => new BentWheel(wheel)));
        CrashRehearsal.Begin(car.VisibleRoot);
        Push(nowhere, force: 0); // for the same reason
    }

    /// <summary>Makes everything as it was, at once.</summary>
    public void Repair() => Repair(share: 1);

    /// <summary>Takes the dents out of this alone. A bumper then leans on the bent car behind it. False when it had none.</summary>
    public bool Straighten(SceneObject thing)
    {
        NoteStraight(thing);
        // And what is tight no longer hangs down at one end.
        parts.Find(part => part.Thing == thing)?.OnRepair();
        bool had = false;
        foreach ((MeshView view, DentedPanel panel) in dented)
        {
            if (!panel.IsDented || !view.IsAlive() || !view.Object.IsWithin(thing)) continue;
            dented.Remove(view);
            if (view.Mesh?.Whole == view.Mesh) continue; // or it shows something else at the moment, as a bolt does below the wrench
            panel.Repair(share: 1, least: 0);
            had = true;
        }
        if (!dented.Values.Any(static panel => panel.IsDented))
        {
            foreach (DentedPanel leaning in dented.Values) leaning.Repair(share: 1, least: 0);
            dented.Clear();
            ForgetHits();
        }
        BendWhatIsBack(thing);
        return had;
    }

    /// <summary>Something without a dent was put before what is bent, and leans on it from then on.</summary>
    public void Lean(SceneObject thing)
    {
        if (IsBent(thing)) return;
        NoteStraight(thing);
        BendWhatIsBack(thing);
    }

    /// <summary>Or tomorrow it would be bent again.</summary>
    void NoteStraight(SceneObject thing)
    {
        for (int i = 0; i < hits.Count; i++)
            if (hits[i].straightened?.Contains(thing.Name) != true)
                hits[i] = hits[i] with { straightened = [.. hits[i].straightened ?? [], thing.Name] };
    }

    /// <summary>
    /// It is on the car again as it was picked up. A car that was repaired meanwhile has dents once more; one that was hit
    /// meanwhile is bent below it, and would look out through it.
    /// </summary>
    public void TakeBack(SceneObject thing)
    {
        if (!IsBent(thing)) return;
        repaired = false;
        BendWhatIsBack();
    }

    public bool IsBent(SceneObject thing)
    {
        foreach ((MeshView view, DentedPanel panel) in dented)
            if (panel.IsBent && view.IsAlive() && view.Object.IsWithin(thing))
                return true;
        return false;
    }

    /// <summary>A blow of a hammer: takes this share of the dents round a place out of what is on the car.</summary>
    public void Beat(Vector3 place, float reach, float share)
    {
        foreach ((MeshView view, DentedPanel panel) in dented)
            if (IsOnCar(view))
                panel.Beat(place, reach, share);
    }

    /// <summary>The car is as it was. What lies beside it keeps its dents until somebody fits it again.</summary>
    public void RepairWhatIsOn()
    {
        (MeshView, DentedPanel)[] beside = [.. dented.Where(one => one.Key.IsAlive() && !IsOnCar(one.Key)).Select(static one => (one.Key, one.Value))];
        foreach ((MeshView view, _) in beside) dented.Remove(view);
        Repair();
        foreach ((MeshView view, DentedPanel panel) in beside) dented[view] = panel;
    }

    bool IsOnCar(MeshView view) => view.IsAlive() && view.Object.IsWithin(CarController!.VisibleRoot);

    /// <summary>It drives again as before; what happened is still to be seen.</summary>
    public void MakeFit()
    {
        bool hasLost = parts.Exists(static part => part.broken);
        foreach (BentWheel wheel in wheels) wheel.Repair();
        foreach (Quorv_DetachablePart part in parts) part.OnRepair();
        if (hasLost) BendWhatIsBack();
    }

    /// <summary>Bends the sheet metal of a car that stands there as these hits once did. Nothing else breaks a second time.</summary>
    public void BendAgain(IEnumerable<SavedHit> before)
    {
        foreach (SavedHit hit in before)
        {
            hits.Add(hit);
            repaired = false;
        }
        BendWhatIsBack();
    }

    /// <summary>By all that hit the car without it.</summary>
    /// <param name="alone">Null for everything that came back.</param>
    void BendWhatIsBack(SceneObject? alone = null)
    {
        for (int i = 0; i < hits.Count; i++) BendBy(i, alone);
        if (hits.Count > 0) Stage.Tasks.Forget(ShowOnceBent());
    }

    void BendBy(int index, SceneObject? alone)
    {
        SavedHit hit = hits[index];
        Stage.Tasks.Forget(bending = Bend(DentOf(new Bounds(hit.from, hit.to), hit.force), hitsBefore + index, bending, hit.straightened, alone));
    }

    void ForgetHits()
    {
        hitsBefore += hits.Count;
        hits.Clear();
    }

    internal void Hit(Contact contact)
    {
        if (!IsRunning || !damageFilter.Has(contact.Other.Object.Layer)) return;
        if (!blow.IsBy(contact.Other))
        {
            TakeBlow();
            blow.Begin(contact.Other);
        }
        GoOn(contact);
    }

    internal void GoOn(Contact contact) => blow.Add(contact, CarController!);

    void TakeBlow()
    {
        if (blow.Impulse > 0) Hit(blow.Touched, blow.Impulse / ImpulseForOne);
        blow.End();
    }

    /// <summary>What was touched, as the car sees it, and everything round that is pushed towards the middle of the car.</summary>
    internal void Hit(in Bounds touched, float force)
    {
        if (force < minimumCollisionImpulse) return;
        hitAt = Stage.Clock.Seconds;
        force = MathF.Min(force, HardestHit);
        if (repairNow) Repair();
        (contactPoint, repaired, deformingNow, deformationTime) = (CarController!.VisibleRoot.Transform.PointToWorld(touched.Center), false, true, 0);
        // A blow on a whole side still bends it most in the middle.
        Vector3 middle = touched.Center, most = new(deformationRadius);
        var bent = new Bounds(Vector3.Max(touched.Min, middle - most), Vector3.Min(touched.Max, middle + most));
        if (hits.Count == MostHits)
        {
            hits.RemoveAt(0);
            hitsBefore++;
        }
        hits.Add(new SavedHit { from = bent.Min, to = bent.Max, force = force });
        Push(bent, force);
        if (force < ShakesAll) return;
        CarController.Particles?.Wreck(contactPoint, force);
        // Nobody loses a race because he sees nothing but his hood.
        foreach (Quorv_DetachablePart part in parts)
            if (part.partType == DetachablePartType.Trunk || part.partType == DetachablePartType.Hood && CarController.Parts is not { IsRacing: true })
                part.Jump(force);
    }

    void Push(in Bounds touched, float force)
    {
        Transform car = CarController!.VisibleRoot.Transform;
        Vector3 push = PushOf(touched, force);
        if (meshDeformation) Stage.Tasks.Forget(bending = Bend(DentOf(touched, force), hitsBefore + hits.Count - 1, bending));
        bool breaks = false;
        if (lightDamage)
            foreach (Quorv_Light light in CarController.Lights?.Lights ?? [])
                breaks |= TryBreak(light, Nearest(touched, light.Transform), force * lightDamageMultiplier);
        if (breaks) CarController.Parts?.TellOfBrokenLamp();
        float suffers = CarController.Parts?.Suffers ?? 1;
        if (wheelDamage)
            foreach (BentWheel wheel in wheels)
                wheel.Hit(Nearest(touched, wheel.Place), car.DirectionToWorld(push) * (WheelPushedBy * wheelDamageMultiplier * suffers), wheelDamageRadius, maximumDamage, wheelDetachment);
        if (partDamage)
            foreach (Quorv_DetachablePart part in parts)
                part.Hit(Nearest(touched, part.Thing.Transform), force * partDamageMultiplier * suffers, deformationRadius);

        Vector3 Nearest(in Bounds touched, Transform thing) => car.PointToWorld(touched.ClosestPoint(car.PointToLocal(thing.Position)));
    }

    Dent DentOf(in Bounds touched, float force) => new(touched, PushOf(touched, force) * (PushedBy * deformationMultiplier), deformationRadius);

    /// <summary>Towards the middle of the car, as the car sees it.</summary>
    Vector3 PushOf(in Bounds touched, float force) =>
        Vector3.Normalize(CarController!.VisibleRoot.Transform.PointToLocal(CarController.RB.ShownCenterOfMass) - touched.Center) * force;

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        if (seconds <= 0) return;
        if (blow.IsOver(seconds)) TakeBlow();
        if (bending.IsCompleted)
        {
            if (repairNow) Repair(ShareIn(seconds));
            if (deformingNow) Deform(seconds);
        }
        TellOfPull(car);
        Vector3 velocity = car.RB.Velocity, now = (velocity - lastVelocity) / seconds;
        lastVelocity = velocity;
        if (now.Length() > HardestPull) now = Vector3.Normalize(now) * HardestPull;
        acceleration = Vector3.Lerp(acceleration, now, MathF.Min(AccelerationFollows * seconds, 1));
        foreach (Quorv_DetachablePart part in parts) part.Swing(car, Stage.Physics.Rules.Gravity - acceleration, seconds);
    }

    /// <summary>Once for each repair: whoever does not know why would think that he cannot steer.</summary>
    void TellOfPull(Quorv_CarController car)
    {
        if (repaired) isPullTold = false;
        else if (!isPullTold && MathF.Abs(car.speed) > FeelsPull && Stage.Clock.Seconds - hitAt > UntilQuiet && wheels.Exists(static wheel => wheel.Pulls)) isPullTold = car.Parts?.TellOfBentWheel() != false;
    }

    float ShareIn(float seconds) => deformationMode == DeformationMode.Fast ? 1 : MathF.Min(seconds * PerSecond, 1);

    void Deform(float seconds)
    {
        deformationTime += seconds;
        deformingNow = deformationMode == DeformationMode.Accurate && deformationTime <= LongestDeforming;
        float share = deformingNow ? ShareIn(seconds) : 1;
        foreach (DentedPanel panel in dented.Values) panel.Deform(share);
        foreach (BentWheel wheel in wheels) wheel.Deform(share);
    }

    void Repair(float share)
    {
        deformingNow = false;
        repaired = true;
        foreach (DentedPanel panel in dented.Values) repaired &= panel.Repair(share, minimumVertDistanceForDamagedMesh);
        foreach (BentWheel wheel in wheels) wheel.Repair();
        foreach (Quorv_DetachablePart part in parts) part.OnRepair();
        foreach (Quorv_Light light in CarController?.Lights?.Lights ?? []) light.IsBroken = false;
        repairNow = !repaired;
        if (!repaired) return;
        dented.Clear();
        ForgetHits();
    }

    // Who stands about has no frames of his own.
    async Task ShowOnceBent()
    {
        await bending;
        foreach (DentedPanel panel in dented.Values) panel.Deform(1);
    }

    /// <summary>Beside the game: a frame or two later nobody minds, but a picture that stands still for so long.</summary>
    async Task Bend(Dent dent, int number, Task before, string[]? straightened = null, SceneObject? alone = null)
    {
        List<(DentedPanel Panel, DentInPart Dent)> reached = Reached(dent, number, straightened, alone);
        float most = maximumDamage;
        await before.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        await Task.Run(() => reached.RemoveAll(one => !one.Panel.Bend(one.Dent, most)));
        await Task.WhenAll(reached.Select(one => Stage.Drawing.ShowAhead(one.Panel.Damaged)));
    }

    List<(DentedPanel, DentInPart)> Reached(in Dent dent, int number, string[]? straightened, SceneObject? alone)
    {
        List<(DentedPanel, DentInPart)> reached = [];
        Transform car = CarController!.VisibleRoot.Transform;
        Matrix4x4 toLocal = car.ToLocal;
        (alone ?? CarController.VisibleRoot).GetInTree(views);
        foreach (MeshView view in views)
        {
            if (view.Mesh is not { } mesh || view.Bends) continue; // whoever sits in it is no sheet metal
            Matrix4x4 toCar = ToWorldWhenShut(view) * toLocal;
            Bounds? leans = null;
            if (straightened != null && FindOn(view.Object, straightened) is { } straight)
            {
                leans = straight.GetInTree<MeshView>() is { Mesh: { } own } all ? own.Whole.Bounds.Placed(all.Transform.ToWorld * toLocal) : null;
                if (leans is not { Size.X: > HeldAtEnds }) continue;
            }
            else if (!dent.Reach.Touches(mesh.Bounds.Placed(toCar))) continue;
            if (IsWheel(view)) continue;
            if (!dented.TryGetValue(view, out DentedPanel? panel)) dented[view] = panel = new DentedPanel(view);
            if (!panel.Takes(number) || !Matrix4x4.Invert(toCar, out Matrix4x4 fromCar)) continue;
            var here = new DentInPart(dent, toCar, fromCar) { Bar = MiddleOfBumper(view, toLocal) };
            reached.Add((panel, leans is { } shape ? here.Leaning(shape) : here));
        }
        views.Clear();
        return reached;
    }

    /// <summary>A hood that stands open is bent as the car is that it will be shut on.</summary>
    Matrix4x4 ToWorldWhenShut(MeshView view)
    {
        foreach (Quorv_DetachablePart part in parts)
            if (part.IsAjar && view.Object.IsWithin(part.Thing))
                return view.Transform.ToWorld * part.Thing.Transform.ToLocal * part.ToWorldWhenShut;
        return view.Transform.ToWorld;
    }

    Vector3? MiddleOfBumper(MeshView view, in Matrix4x4 toCar)
    {
        foreach (Quorv_DetachablePart part in parts)
            if (part.partType is DetachablePartType.Bumper_F or DetachablePartType.Bumper_R && view.Object.IsWithin(part.Thing))
                return part.Thing.GetInTree<MeshView>() is { Mesh: { } mesh } all ? mesh.Whole.Bounds.Placed(ToWorldWhenShut(all) * toCar).Center : null;
        return null;
    }

    static SceneObject? FindOn(SceneObject thing, string[] names)
    {
        SceneObject? at = thing;
        while (at != null && !names.Contains(at.Name)) at = at.Parent;
        return at;
    }

    bool TryBreak(Quorv_Light light, Vector3 point, float force)
    {
        if (light.IsBroken || force * (1 - Vector3.Distance(light.Transform.Position, point) / lightDamageRadius) < LampBreaks) return false;
        light.IsBroken = true;
        CarController!.Particles?.Shatter(light.Transform.Position);
        CarController.Audio?.ShatterLamp();
        return true;
    }

    /// <summary>They have their own way of bending.</summary>
    bool IsWheel(MeshView view)
    {
        foreach (BentWheel wheel in wheels)
            if (wheel.Shows(view.Object))
                return true;
        return false;
    }
}
