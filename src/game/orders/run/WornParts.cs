namespace Kestrum;

/// <summary>
/// A customer knows that something rattles, not what. Each worn part shows its trouble until it is off the car, and looks and feels
/// like all others until somebody has opened it or put his hand on it; only then the new one is fetched. Nobody has to search for
/// long: after a while the guide knows, too.
/// </summary>
public sealed class WornParts
{
    const float SecondsToSearch = 45, RattleSeconds = 0.9f, TremblesASecond = 7, SinksInto = 0.75f, Dimmest = 0.12f, FlickersASecond = 9, FallsShut = 0.5f;
    const string Fine = "order_part_fine";

    readonly OrderWork work;
    readonly GameWorld world;
    readonly List<Trouble> troubles = [];
    readonly List<MainCarPart> hidden = [];
    float searched;

    /// <summary>The player has found one himself, or, without one, is shown them all.</summary>
    public Action<MainCarPart?>? Found;

    public WornParts(OrderWork work, GameWorld world)
    {
        (this.work, this.world) = (work, world);
        foreach (string place in work.Order.steps.Where(static step => step.stepType == StepType.Repair).SelectMany(static step => step.targetParts))
            if (work.Car.GetCurrentPart(place) is { Flags.broken: true } part)
            {
                hidden.Add(part);
                work.Hide(place);
                part.NamedAs = "";
                SpareOf(part).Object.Active = false;
                if (world.repairOrdersCfg.TroubleOf(place) is { } look) troubles.Add(new Trouble(part, look, work.Car.CarView!));
            }
        if (hidden.Count == 0) return;
        foreach (MainCarPart part in work.Car.Looks.AllParts())
            if (part.Flags.IsInstalled) part.Checked = () => Check(part);
    }

    /// <summary>How many of the places of a step somebody has found.</summary>
    public int CountFound(int step)
    {
        int found = 0;
        foreach (string place in work.PlacesOf(step))
            if (work.IsKnown(place)) found++;
        return found;
    }

    /// <param name="isGuided">Something else is to be done meanwhile.</param>
    public void Follow(float seconds, bool isGuided)
    {
        for (int i = troubles.Count - 1; i >= 0; i--)
            if (!troubles[i].Show(seconds, world.player?.state is { mainCommand: not ECommand.None } state ? state.entLookAt : null)) troubles.RemoveAt(i);
        if (hidden.Count == 0) return;
        foreach (DoorCarPart door in work.Car.CarView!.Doors.allDoors)
            if (door is { Flags: { IsInstalled: true, isOpen: true }, Checked: not null, NamedAs: "" }) Check(door);
        if (isGuided || work.CurrentStep.stepType != StepType.Repair) searched = 0;
        else if ((searched += seconds) >= SecondsToSearch) FindAll();
    }

    /// <summary>The one that he could find next, or the shut lid over it; null when all are found.</summary>
    public MainCarPart? NextToFind()
    {
        foreach (MainCarPart part in hidden)
            if (work.Targets.Contains(part.PlaceID))
                return work.Car.CarView!.Doors.ShutLidOver(part.PlaceID) ?? part;
        return null;
    }

    /// <summary>He has asked, or been at it for long enough.</summary>
    public void FindAll()
    {
        if (hidden.Count == 0) return;
        while (hidden.Count > 0) Reveal(hidden[^1]);
        Found?.Invoke(null);
    }

    void Check(MainCarPart part)
    {
        if (hidden.Contains(part))
        {
            Reveal(part);
            searched = 0;
            SoundManager.Inst?.PlayAt(world.repairOrdersCfg.foundSound, part.Transform.Position);
            Found?.Invoke(part);
        }
        else
        {
            part.NamedAs = Fine;
            if (!part.Flags.isOpen) SoundManager.Inst?.PlayAt(world.repairOrdersCfg.fineSound, part.Transform.Position);
        }
    }

    void Reveal(MainCarPart part)
    {
        hidden.Remove(part);
        work.Reveal(part.PlaceID);
        MainCarPart spare = SpareOf(part);
        spare.Object.Active = true;
        (part.NamedAs, spare.NamedAs, part.Checked) = ("order_part_worn", "order_part_new", null);
        if (hidden.Count > 0) return;
        foreach (MainCarPart other in work.Car.Looks.AllParts())
        {
            other.Checked = null;
            if (other.NamedAs == Fine) other.NamedAs = "";
        }
    }

    MainCarPart SpareOf(MainCarPart part) => work.Car.BrokenFixedPartsMap[part];

    sealed class Trouble
    {
        readonly MainCarPart part;
        readonly PartTrouble look;
        readonly CarView car;
        readonly Vector3 held;
        readonly List<(Quorv_Light Lamp, float Full)> lamps = [];
        readonly Particles? smoke;
        float time, swung, rattled, sinceOpen = FallsShut;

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

        /// <summary>False once it is off the car. What he could lay his hand on holds still, or it would swing away from under the dot while he presses.</summary>
        public bool Show(float seconds, Entity? inReach)
        {
            if (!part.IsAlive() || !part.Flags.IsInstalled)
            {
                End();
                return false;
            }
            time += seconds;
            if (inReach != part) swung += seconds;
            if ((rattled += seconds) >= look.rattlesEvery)
            {
                rattled = 0;
                SoundManager.Inst?.PlayAt(look.sound, part.Transform.Position, look.volume);
            }
            // What somebody has opened is up to its hinge until it is shut again.
            sinceOpen = part.Flags.isOpen ? 0 : sinceOpen + seconds;
            if (sinceOpen < FallsShut) return true;
            float calm = MathF.Max(1 - rattled / RattleSeconds, 0), swing = calm * calm * MathF.Sin(rattled * TremblesASecond * MathF.Tau);
            Quaternion turn = part.Ajar(look.ajar + look.swings * (0.5f - 0.5f * MathF.Cos(swung / look.rattlesEvery * MathF.Tau)) + look.ajar * 0.25f * swing);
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
