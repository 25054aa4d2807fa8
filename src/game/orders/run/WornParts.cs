namespace Kestrum;

/// <summary>
/// A customer knows that something rattles, not what. Each worn part shows its trouble until it is off the car; whoever looks at
/// it has found it. Nobody has to search for long: after a while the guide knows, too.
/// </summary>
public sealed class WornParts
{
    const float SecondsToSearch = 20, SecondsToSee = 0.25f, RattleSeconds = 0.9f, TremblesASecond = 7, SinksInto = 0.75f, Dimmest = 0.12f, FlickersASecond = 9;

    readonly OrderWork work;
    readonly GameWorld world;
    readonly List<Trouble> troubles = [];
    readonly HashSet<string> hidden = [];
    Entity? seen;
    float sinceSeen, searched;

    /// <summary>One of them is found, or all are.</summary>
    public Action? Found;

    public WornParts(OrderWork work, GameWorld world)
    {
        (this.work, this.world) = (work, world);
        foreach (string place in work.Order.steps.Where(static step => step.stepType == StepType.Repair).SelectMany(static step => step.targetParts))
            if (work.Car.GetCurrentPart(place) is { Flags.broken: true } part)
            {
                hidden.Add(place);
                if (world.repairOrdersCfg.TroubleOf(place) is { } look) troubles.Add(new Trouble(part, look, work.Car.CarView!));
            }
    }

    public bool IsFound(string place) => !hidden.Contains(place);

    /// <summary>How many of the places of a step somebody has found.</summary>
    public int CountFound(int step)
    {
        int found = 0;
        foreach (string place in work.PlacesOf(step))
            if (IsFound(place)) found++;
        return found;
    }

    /// <param name="isGuided">Something else is to be done meanwhile.</param>
    public void Follow(float seconds, bool isGuided)
    {
        int shown = troubles.Count;
        for (int i = shown - 1; i >= 0; i--)
            if (!troubles[i].Show(seconds)) troubles.RemoveAt(i);
        if (hidden.Count == 0) return;
        Entity? looksAt = world.player is { state.isTooFar: false } player ? player.state.entLookAt : null;
        sinceSeen = looksAt == seen ? sinceSeen + seconds : 0;
        seen = looksAt;
        // Whoever has begun to work sees all of it.
        if (troubles.Count < shown) FindAll();
        else if (seen is MainCarPart { Flags.broken: true } part && sinceSeen >= SecondsToSee && hidden.Remove(part.PlaceID))
        {
            searched = 0;
            SoundManager.Inst?.PlayAt(world.repairOrdersCfg.foundSound, part.Transform.Position);
            Found?.Invoke();
        }
        else if (isGuided || work.CurrentStep.stepType != StepType.Repair) searched = 0;
        else if ((searched += seconds) >= SecondsToSearch) FindAll();
    }

    /// <summary>The one that he could find next; null while all are found or behind a shut lid.</summary>
    public MainCarPart? NextToFind()
    {
        foreach (string place in work.Targets)
            if (!IsFound(place) && work.Car.CarView!.Doors.ShutLidOver(place) == null)
                return work.Car.GetCurrentPart(place);
        return null;
    }

    /// <summary>He has asked, or been at it for long enough.</summary>
    public void FindAll()
    {
        if (hidden.Count == 0) return;
        hidden.Clear();
        Found?.Invoke();
    }

    sealed class Trouble
    {
        readonly MainCarPart part;
        readonly PartTrouble look;
        readonly CarView car;
        readonly Vector3 held;
        readonly List<(Quorv_Light Lamp, float Full)> lamps = [];
        readonly Particles? smoke;
        float time, rattled;

        public Trouble(MainCarPart part, PartTrouble look, CarView car)
        {
            (this.part, this.look, this.car) = (part, look, car);
            // Not all at the same moment.
            rattled = look.rattlesEvery * (part.PlaceID.Length % 4) / 4;
            if (part.Object.Get<MeshView>()?.Mesh?.Bounds is { } box) held = box.Center with { X = box.Max.X };
            if (look.sinks > 0) car.springs.SetWheel(part.PlaceID, -look.sinks, 0, look.leans);
            if (look.smoke is { } cloud)
            {
                smoke = cloud.Spawn<Particles>(part.Object);
                smoke!.Transform.Rotation = Angles.ToRotation(new Vector3(-90, 0, 0)); // upwards
            }
            if (!look.flickers) return;
            car.Lights.ForceTurnOnLights();
            car.Quorv.Lights?.Init(car.Quorv, active: false);
            foreach (Quorv_Light lamp in car.Quorv.Lights?.Lights ?? [])
                if (lamp.lightPartPlaceId == part.PlaceID)
                    lamps.Add((lamp, lamp.intensity));
        }

        /// <summary>False once it is off the car.</summary>
        public bool Show(float seconds)
        {
            if (!part.IsAlive() || !part.Flags.IsInstalled)
            {
                End();
                return false;
            }
            time += seconds;
            if ((rattled += seconds) >= look.rattlesEvery)
            {
                rattled = 0;
                SoundManager.Inst?.PlayAt(look.sound, part.Transform.Position, look.volume);
            }
            float calm = MathF.Max(1 - rattled / RattleSeconds, 0), swing = calm * calm * MathF.Sin(rattled * TremblesASecond * MathF.Tau);
            // A door that somebody has opened hangs as it should.
            Quaternion turn = part.Flags.isOpen ? Quaternion.Identity : part.Ajar(look.ajar + look.swings * (0.5f - 0.5f * MathF.Cos(time / look.rattlesEvery * MathF.Tau)) + look.ajar * 0.25f * swing);
            Vector3 angles = look.hangs * (1 + 0.3f * swing);
            turn *= Angles.ToRotation(angles);
            Vector3 moved = angles == Vector3.Zero ? default : Vector3.Transform(held - Vector3.Transform(held, turn), part.heldPart.installedRotation);
            part.Transform.SetLocalPose(part.heldPart.installedPosition + moved - new Vector3(0, look.sinks * SinksInto, 0), part.heldPart.installedRotation * turn);
            foreach ((Quorv_Light lamp, float full) in lamps) lamp.intensity = full * Flicker();
            return true;
        }

        /// <summary>Bright for a while, then it stammers.</summary>
        float Flicker()
        {
            float beat = MathF.Sin(time * 1.7f) + MathF.Sin(time * 2.9f);
            return beat > 0.2f || MathF.Sin(time * FlickersASecond * MathF.Tau) * MathF.Sin(time * 13) > 0 ? 1 : Dimmest;
        }

        void End()
        {
            smoke?.Stop();
            if (look.sinks > 0) car.springs.SetWheel(part.PlaceID, 0, 0, 0);
            foreach ((Quorv_Light lamp, float full) in lamps) lamp.intensity = full;
        }
    }
}
