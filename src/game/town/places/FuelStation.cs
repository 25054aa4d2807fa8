namespace Kestrum;

/// <summary>
/// The pump shows a driver what to do next: flap, nozzle, and a word with the attendant. The fuel is free and runs while
/// one talks.
/// </summary>
public sealed class FuelStation : Component, IEveryFrame
{
    public enum GuideMode { Idle, OpenFuelCap, PutGunIntoSlot, Talk, Fills }

    public PlaceMarker placeMarker = null!;
    public FuelGun gun = null!;
    public FuelGunSlot slot = null!;
    public ColoredParticles? particles;

    /// <summary>The attendant, by his name.</summary>
    public string npc = "";

    /// <summary>What he says while the nozzle is in a car.</summary>
    public DialogueTreeAsset npcDialogue = null!;

    /// <summary>Runs while fuel does.</summary>
    public SoundSource? sound;
    public float litersPerSecond = 6;

    /// <summary>Of the liters, on both faces of the pump.</summary>
    public List<Label> counters = [];

    /// <summary>Whoever has more in his tank needs no ring that calls him.</summary>
    const float AlmostFull = 0.85f;

    /// <summary>In km/h.</summary>
    const float Stands = 2;

    /// <summary>He makes it last while he talks, so that one still sees the tank fill up afterwards.</summary>
    const float PaceInTalk = 0.15f;

    [NotAuthored] public GuideMode mode { get; private set; }

    /// <summary>He starts the pump as soon as one talks to him. Null while nobody waits for that.</summary>
    public Transform? Awaited => mode == GuideMode.Talk ? Attendant?.Transform : null;

    const float ToRead = 5, UntilDone = 0; // seconds

    NpcController? attendant;
    bool isInside, isToldToPark, isToldToGetOut;
    float given;

    /// <summary>The last one here; what glows on it must stop when he gets in.</summary>
    CarView? served;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly Happenings happenings = null!;
    [Handed] readonly IWithPeople people = null!;
    [Handed] readonly IWithSounds sounds = null!;

    /// <summary>None before it has a tank, nor while he sits in it, unless he waits there for the fuel.</summary>
    CarView? Car => world.player is { car: { Tanks: { fuelSlot: { } filler, tankFuel: not null } } car } player && car.IsAlive()
        && (!player.state.flags.IsInCar || filler.connectedEntity == gun && !car.State.engineRunning) ? car : null;

    public void EveryFrame(float seconds)
    {
        bool isNear = world.player is { } player && placeMarker.CheckInside(player.Transform.Position);
        if (isNear != isInside)
        {
            isInside = isNear;
            if (isNear) happenings.Tell(What.StationReached);
            if (isNear) particles?.SetActive();
            else particles?.SetPassive();
        }
        bool calls = mode != GuideMode.Idle || world.player?.car is not { IsDestroyed: false, Tanks.tankFuel.amount01: > AlmostFull };
        if (particles != null && particles.Object.Active != calls) particles.Object.Active = calls;
        SetMode(isNear && Car is { } car && placeMarker.CheckInside(car.Transform.Position) && WantsFuel(car) ? ModeFor(car) : GuideMode.Idle);
        if (mode == GuideMode.Fills) Fill(Car!, seconds);
        if (isNear) AskToPark();
        else isToldToPark = false;
        AskToGetOut(isNear);
    }

    protected override void OnStarted()
    {
        gun.PutIntoSlot(slot);
        particles?.SetPassive();
        happenings.Heard += Hear;
    }

    protected override void OnDestroyed() => happenings.Heard -= Hear;

    /// <summary>He has the nozzle in his hand, and his car stands too far from it. Until then he may have come for a talk.</summary>
    void AskToPark()
    {
        if (isToldToPark || gun.currentSlot != null || Car is not { } car || placeMarker.CheckInside(car.Transform.Position)) return;
        isToldToPark = true;
        Say("msg_hose_ends");
    }

    /// <summary>The ring has called him, and all that is done there is done on foot.</summary>
    void AskToGetOut(bool isNear)
    {
        if (!isNear) isToldToGetOut = false;
        if (isToldToGetOut || world.player is not { state.flags.IsInCar: true, car: { Tanks.tankFuel.amount01: <= AlmostFull } car } || MathF.Abs(car.Quorv.speed) > Stands || !placeMarker.CheckInside(car.Transform.Position)) return;
        isToldToGetOut = true;
        Say("station_get_out");
    }

    /// <summary>For the last liters nobody is called, but whoever has taken the nozzle gets them.</summary>
    bool WantsFuel(CarView car) => gun.currentSlot != gun.homeSlot || car.Tanks.tankFuel!.amount01 <= AlmostFull;

    GuideMode ModeFor(CarView car)
    {
        if (!car.Tanks.fuelSlot!.IsFuelCapOpen()) return GuideMode.OpenFuelCap;
        if (car.Tanks.fuelSlot.connectedEntity != gun) return GuideMode.PutGunIntoSlot;
        return mode == GuideMode.Fills ? mode : GuideMode.Talk;
    }

    void SetMode(GuideMode next)
    {
        if (next == mode) return;
        if (IsStep(mode)) PlayerMessages.Self?.StopSaying(RLM.Translate($"station_{mode}"));
        if (mode == GuideMode.OpenFuelCap && next == GuideMode.PutGunIntoSlot) happenings.Tell(What.FuelFlapOpened);
        if (next == GuideMode.Idle && gun.currentSlot is CarFuelSlot)
        {
            happenings.Tell(What.LeftWithNozzle);
            Say("station_nozzle_stays");
        }
        if (next == GuideMode.Fills) given = 0;
        mode = next;
        if (next == GuideMode.Idle) gun.GoHome();
        served = Car ?? served;
        if (served.IsAlive() && served.Tanks.fuelSlot is { } filler)
        {
            filler.WaitingNozzle = next == GuideMode.PutGunIntoSlot ? gun : null;
            if (next == GuideMode.OpenFuelCap) filler.SetOutlineDoor();
            else if (next == GuideMode.PutGunIntoSlot) filler.SetOutlineSelf();
            else filler.DisableOutline();
        }
        LetTalk(next is GuideMode.Talk or GuideMode.Fills);
        gun.prop.SetOutline(next == GuideMode.PutGunIntoSlot && !gun.prop.isHeld);
        if (next == GuideMode.Fills) sound?.Play();
        else sound?.Stop();
        if (next == GuideMode.Talk) Attendant?.Animate("wave");
        if (IsStep(next)) Say($"station_{next}", next == GuideMode.Talk ? UntilDone : ToRead, isStillTrue: next == GuideMode.Talk ? null : () => !IsMarked);
    }

    /// <summary>Then that step stands there already.</summary>
    bool IsMarked => world.player?.world.workplace?.Next is { } marked && served.IsAlive() && (marked.Object.IsWithin(served.visibleRoot) || marked.Object.IsWithin(served.Object));

    static bool IsStep(GuideMode mode) => mode is GuideMode.OpenFuelCap or GuideMode.PutGunIntoSlot or GuideMode.Talk;

    NpcController? Attendant => attendant.IsAlive() ? attendant : attendant = people.npcs.Find(one => one.IsAlive() && one.nameId == npc);

    /// <summary>Whoever comes about a job is heard out first.</summary>
    void LetTalk(bool about)
    {
        if (Attendant is not { } attendant || attendant.npcState.Flags.IsGasStationNpc == about) return;
        if (about && attendant.npcState.Flags is { HasActiveQuest: true } or { CanGiveQuest: true } or { CanSubmitQuest: true }) return;
        attendant.npcState.SetDialogue(about ? npcDialogue : null);
        attendant.npcState.Flags.IsGasStationNpc = about;
        if (!about) attendant.ChooseDialogue();
    }

    void Hear(Happening what)
    {
        if (mode == GuideMode.Idle || what.What != What.TalkedTo || what.Subject != npc) return;
        happenings.Tell(What.AttendantAsked);
        if (mode == GuideMode.Talk) SetMode(GuideMode.Fills);
    }

    void Fill(CarView car, float seconds)
    {
        float more = litersPerSecond * (WorldState.IsDialogue ? PaceInTalk : 1) * seconds;
        Count(MathF.Min(more, car.Tanks.tankFuel!.GetSpaceLeft()));
        if (car.Tanks.tankFuel.AddAmountLiters(more) < 1) return;
        sounds.asmSounds?.PlayNozzleInserted();
        Say("station_full");
        gun.GoHome();
        SetMode(GuideMode.Idle);
    }

    void Count(float liters)
    {
        given += liters;
        foreach (Label counter in counters) counter.Text = given.ToString("0.00", RLM.Culture);
    }

    /// <summary>The step before is done: nobody needs to read it any longer.</summary>
    static void Say(string key, float seconds = ToRead, Func<bool>? isStillTrue = null)
    {
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(key, seconds, 0.6f) { isStillTrue = isStillTrue });
    }
}
