/*
 * Writes down inputs, pose and velocities in each step, and later plays them back on the car. The
 * input events start and stop both, and mode decides whether Step calls Remember or Repeat. A
 * finished recording becomes a clip in the shared Quorv_Records and stays in recorded for Play.
 * Replay feeds the old inputs to the car through driver and also bends its velocities towards the
 * recorded pose. Init must have set the car before a recording is saved or a clip can play.
 */
namespace Kestrum;

/// <summary>Remembers how a car is driven, and drives it the same way again.</summary>
public sealed class Quorv_Recorder : Component
{
    public enum Mode { Neutral, Play, Record }

    const int UsualLength = 60 * 60; // a minute of steps, so that lists seldom grow on the way
    const float Return = 2; // the share of its error that the car makes good in a second

    [NotAuthored] public RecordedClip? recorded;
    [NotAuthored] public readonly List<VehicleInput> Inputs = new(UsualLength);
    [NotAuthored] public readonly List<VehicleTransform> Transforms = new(UsualLength);
    [NotAuthored] public readonly List<VehicleVelocity> Rigidbodies = new(UsualLength);
    [NotAuthored] public Mode mode;

    readonly Quorv_Inputs driver = new();
    Quorv_CarController? _car;
    /// <summary>
    /// Index of the recorded step that Repeat aims at next. Its inputs are already pressed by then,
    /// by Play for step 0 and by the previous Repeat for later ones.
    /// </summary>
    int next;

    public void Init(Quorv_CarController car, bool active)
    {
        _car = car;
        Enabled = active;
    }

    /// <summary>Begins, or ends and saves.</summary>
    public void Record()
    {
        if (mode == Mode.Record)
        {
            mode = Mode.Neutral;
            SaveRecord();
            return;
        }
        // A replay that still runs must give the car back first, or its overrides would stay on
        // during the recording.
        Stop();
        Inputs.Clear();
        Transforms.Clear();
        Rigidbodies.Clear();
        mode = Mode.Record;
    }

    public void SaveRecord()
    {
        List<RecordedClip> records = Quorv_Records.Instance.records;
        // The spreads copy the lists into arrays, so the next Record can clear the lists without
        // emptying this clip. The number is the count before adding: with two clips stored, the
        // name starts with 2_.
        recorded = new RecordedClip($"{records.Count}_{_car!.Object.Name}", [.. Inputs], [.. Transforms], [.. Rigidbodies]);
        records.Add(recorded);
        Stage.Log.Info("Record saved!");
    }

    /// <summary>Begins where the record began.</summary>
    public void Play()
    {
        // Ends and saves a recording under way, so that the fresh clip is the one played.
        if (mode == Mode.Record) Record();
        if (_car == null || recorded is not { inputs.Length: > 0 } clip) return;
        mode = Mode.Play;
        next = 0;
        Quorv.Transport(_car, clip.transforms[0].position, clip.transforms[0].rotation);
        float pace = Vector3.Dot(clip.rigids[0].velocity, _car.Transform.Forward);
        // Starts the wheels at the speed of the road below them: metres a second over radius gives
        // radians a second, and 30/π makes that turns a minute. At 10 m/s and a radius of 0.3 m
        // that is about 318. The body gets its own velocity from the first Repeat.
        foreach (Quorv_WheelCollider wheel in _car.AllWheelColliders) wheel.WheelCollider.SetRpm(pace / wheel.WheelCollider.Radius * (30 / MathF.PI));
        Override(true);
        _car.Inputs?.OverrideInputs(driver);
        Press(clip.inputs[0]);
    }

    public void Stop()
    {
        // Overrides are lifted only after a replay, so stopping in another mode leaves those set
        // elsewhere alone. A recording stopped this way is not saved, though its lists stay filled
        // until the next Record.
        if (mode == Mode.Play) Override(false);
        mode = Mode.Neutral;
    }

    /// <summary>Takes the car out of its driver's hands, or gives it back.</summary>
    public void Override(bool state)
    {
        if (_car?.Inputs is { } inputs) inputs.overrideExternalInputs = inputs.overrideInternalInputs = state;
        if (_car?.Gearbox is { } gearbox) gearbox.overrideGear = state;
    }

    protected override void OnEnabled()
    {
        Quorv_InputManager.OnRecord += OnRecord;
        Quorv_InputManager.OnReplay += OnReplay;
    }

    protected override void OnDisabled()
    {
        Quorv_InputManager.OnRecord -= OnRecord;
        Quorv_InputManager.OnReplay -= OnReplay;
        // Without this, a recorder switched off in the middle of a replay would keep the driver
        // locked out.
        Stop();
    }

    internal void Step(Quorv_CarController car)
    {
        if (mode == Mode.Record) Remember(car);
        else if (mode == Mode.Play) Repeat(car, recorded!);
    }

    void OnRecord()
    {
        if (_car is not { canControl: true }) return;
        Record();
        // Record works as a toggle, so the mode after the call tells which of the two has just
        // happened.
        Tell(mode == Mode.Record ? "drive_recording" : "drive_recorded");
    }

    void OnReplay()
    {
        if (_car is not { canControl: true }) return;
        if (mode == Mode.Play) Stop();
        else Play();
        if (recorded == null) Tell("drive_no_record");
    }

    static void Tell(string text) => Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate(text));

    void Remember(Quorv_CarController car)
    {
        QuorvLightsFlags lights = car.LightsFlags;
        // The arguments go by position and must follow the order of VehicleInput. The ninth,
        // changingGear, carries neutralGearEngaged, and Press puts it back there.
        Inputs.Add(new VehicleInput(
            car.throttleInput_P, car.brakeInput_P, car.steerInput_P, car.handbrakeInput_P, car.clutchInput_P, car.nosInput_P,
            car.direction, car.currentGear, car.Gearbox!.neutralGearEngaged,
            lights.lowBeamHeadlights, lights.highBeamHeadlights, lights.indicatorsLeft, lights.indicatorsRight, lights.indicatorsAll));
        // Each step adds one entry to all three lists, so one index means the same moment in each;
        // Repeat relies on that.
        Transforms.Add(new VehicleTransform(car.Transform.Position, car.Transform.Rotation));
        Rigidbodies.Add(new VehicleVelocity(car.RB.Velocity, car.RB.TurningVelocity));
    }

    void Repeat(Quorv_CarController car, RecordedClip clip)
    {
        if (next >= clip.inputs.Length)
        {
            Stop();
            return;
        }
        // The same inputs alone would lead elsewhere: the engine and the tyres start from another state.
        (Vector3 position, Quaternion rotation) = clip.transforms[next];
        Quaternion turn = rotation * Quaternion.Conjugate(car.Transform.Rotation);
        // The recorded velocity plus a pull towards the recorded place: half a metre behind adds 1
        // m/s. The car is drawn back smoothly instead of being set there.
        car.RB.Velocity = clip.rigids[next].velocity + (position - car.Transform.Position) * Return;
        // For a small turn the vector part of the quaternion is half the angle in radians, hence
        // the 2. At 0.1 radians off it is about 0.05, which adds 0.2 radians a second. A negative
        // W stands for the long way round, so the sign is flipped to take the short one.
        car.RB.TurningVelocity = clip.rigids[next].angularVelocity + new Vector3(turn.X, turn.Y, turn.Z) * (2 * Return * (turn.W < 0 ? -1 : 1));
        // Presses the inputs for the coming step. After the last one nothing new is pressed, and
        // the next call ends the replay.
        if (++next < clip.inputs.Length) Press(clip.inputs[next]);
    }

    void Press(in VehicleInput input)
    {
        (driver.throttleInput, driver.brakeInput, driver.steerInput) = (input.throttleInput, input.brakeInput, input.steerInput);
        (driver.handbrakeInput, driver.clutchInput, driver.nosInput) = (input.handbrakeInput, input.clutchInput, input.nosInput);
        if (_car!.Gearbox is { } gearbox)
        {
            gearbox.OverrideGear(input.currentGear, input.direction < 0);
            gearbox.neutralGearEngaged = input.changingGear;
        }
        // Taken by reference, so that the assignments below reach the car's own flags.
        ref QuorvLightsFlags lights = ref _car.LightsFlags;
        (lights.lowBeamHeadlights, lights.highBeamHeadlights) = (input.lowBeamHeadLightsOn, input.highBeamHeadLightsOn);
        (lights.indicatorsLeft, lights.indicatorsRight, lights.indicatorsAll) = (input.indicatorsLeft, input.indicatorsRight, input.indicatorsAll);
    }
}
