namespace Kestrum;

/// <summary>What driving asks of it.</summary>
public sealed partial class CarView : ICarParts, IContactStay
{
    const float Scrapes = 0.35f, Upright = 0.5f; // of its speed each second, of a surface's direction
    const float TellsOfLoss = 5, SecondsForEachLoose = 2.5f;

    readonly List<string> lost = [];

    /// <summary>Places of which the driver knows that their part may come off.</summary>
    readonly HashSet<string> knownLoose = [];
    double lostAt = double.NegativeInfinity, looseToldAt = double.NegativeInfinity;

    [Handed] internal readonly GameWorld world = null!;

    SceneObject ICarParts.VisibleRoot => visibleRoot;
    float ICarParts.CameraHeight => cameraHeight;
    float? ICarParts.ShownSteering => Wheels.doLimitSteeringAngle ? Wheels.wheelModelAngleCoeff : null;

    bool ICarParts.IsRacing => _viewState == ECarViewState.Racing && world.raceNow != null;

    public float Suffers { get; set; } = 1;

    bool ICarParts.IsHeld(string place) => Assembler?.Container.PartsDataMap.GetValueOrDefault(place)?.IsHeld != false;

    /// <summary>The first one is news, at the very hit: it may come off only a while later. Of the others Benno tells at home.</summary>
    void ICarParts.ShakeLoose(string place)
    {
        if (Assembler is not { Bolts: { } bolts }) return;
        bool wasTight = !bolts.FindLoose().Any();
        bolts.ShakeLoose(place);
        if (wasTight && bolts.FindLoose().Any()) TellOfLoose(place, "drive_part_loose");
    }

    void ICarParts.TellOfLoose(string place)
    {
        if (!knownLoose.Contains(place) && Stage.Clock.Seconds - looseToldAt >= SecondsForEachLoose) TellOfLoose(place, "drive_part_hangs");
    }

    void TellOfLoose(string place, string text)
    {
        if (!TellDriver(RLM.TranslateInsert(text, RLM.Translate(Assembler!.Container.partsConfig.NameOf(place))), inRaces: true)) return;
        knownLoose.Add(place);
        looseToldAt = Stage.Clock.Seconds;
    }

    void ICarParts.TellOfBrokenLamp() => TellDriver(RLM.Translate("drive_lamp_broken"));
    bool ICarParts.TellOfBentWheel() => !Quorv_UI_Informer.IsTelling && TellDriver(RLM.Translate("drive_wheel_bent"), inRaces: true);

    /// <summary>False when nobody reads it now.</summary>
    bool TellDriver(string news, bool inRaces = false)
    {
        // A crash is rich in news, and only the largest of them is read.
        if (Stage.Clock.Seconds - lostAt < TellsOfLoss) return false;
        if (!(_viewState == ECarViewState.FreeDrive || inRaces && _viewState == ECarViewState.Racing) || Quorv_SceneManager.Instance.activePlayerVehicle != Quorv) return false;
        Quorv_Events.Event_OnQuorvUIInformer(news);
        return true;
    }

    bool ICarParts.IsMissing(string place, out Vector3 where)
    {
        where = default;
        if (Assembler == null || Assembler.IsInstalledPlaceId(place) || Assembler.GetCurrentPart(place) is not { } missing) return false;
        where = missing.heldPart.GetWorldInstalledPosition();
        return true;
    }

    bool ICarParts.TryThrowOff(SceneObject thing, Vector3 velocity)
    {
        if (Assembler == null || thing.Get<MainCarPart>() is not { } part) return false;
        Assembler.Breakage.ThrowOff(part, velocity);
        if (Quorv_SceneManager.Instance.activePlayerVehicle != Quorv) return true;
        if (Stage.Clock.Seconds - lostAt >= TellsOfLoss) lost.Clear();
        knownLoose.Remove(part.PlaceID);
        lost.Add(RLM.Translate(part.nameId));
        lostAt = Stage.Clock.Seconds;
        Quorv_Events.Event_OnQuorvUIInformer(RLM.TranslateInsert(world.workplace?.CarPlace != null ? "race_parts_lost_here" : "race_parts_lost", string.Join(", ", lost)));
        return true;
    }

    /// <summary>A race forgives a scratch. Anywhere else a wall takes speed from whoever drives along it.</summary>
    public void ContactStay(Contact contact)
    {
        if (_viewState != ECarViewState.FreeDrive || MathF.Abs(contact.Normal.Y) > Upright || contact.OtherBody is { Motion: Motion.Dynamic }) return;
        Rb.AddForce(Rb.Velocity * -Scrapes, ForceKind.Acceleration);
    }

    public bool TryPower()
    {
        if (Lights.NeededForPower is not { } need) return true;
        // While the engine runs, the warning lamps speak of the battery; saying it in their place says it once.
        if (Quorv.engineRunning && Quorv_SceneManager.Instance.activePlayerVehicle == Quorv) Quorv_Events.Event_OnQuorvUIInformer(need.Part == "" ? RLM.Translate("drive_no_charge") : need.Words);
        else PlayerMessages.Self?.Print(new PrintMsgArgs(need.Words, 2.5f, 1));
        return false;
    }

    bool ICarParts.TurnKey()
    {
        if (!Quorv.IsPlayers || world.hero is not { state.flags.IsInCar: true }) return false;
        Engine.KeyTurned?.Invoke();
        return true;
    }

    void ICarParts.SwitchStrobes()
    {
        if (!Accessories.strobeLight.HasStrobes())
        {
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("no_strobe", 2.5f, 1));
            return;
        }
        SoundManager.Inst?.Play(SoundManager.Inst.Clips?.ui_click_categoty, loop: false);
        if (Accessories.strobeLight.isActive || TryPower()) Accessories.strobeLight.SwitchOn();
    }
}
