namespace Kestrum;

/// <summary>
/// What the town has waited for: whoever opens the sluice on Hedda's word gets four minutes and eleven seconds of rain, and
/// a puddle that stays.
/// </summary>
public sealed class SluiceRain : Component, IEveryFrame
{
    const float RoofAbove = 60, Cabin = 1.6f, Ahead = 3;

    /// <summary>In seconds: so long drops fall until one sees them best, and their splashes stay; and how much of his own speed a driver sees in them.</summary>
    const float UntilEyes = 0.64f, UntilSplashed = 0.1f, Slant = 0.35f, FallSpeed = 11;

    /// <summary>Meters a second, beyond which the picture has only cut to another place, and how soon a new pace counts.</summary>
    const float Fastest = 90, Follows = 6;
    const int FramesBetweenLooks = 12;
    const float FirstThunder = 1.2f, Sees = 55, BowFades = 8, FullPuddle = 3.2f, UnderEyes = 30;
    const float Blinding = 5, Gloom = 0.6f, FlashRises = 0.06f, FlashFades = 0.22f, FlashIsOver = 1.2f, ThunderTravels = 1.1f;

    [Handed] readonly GameWorld world = null!;

    public PullLever lever = null!;
    public SceneObject puddle = null!;

    /// <summary>Goes along with whoever looks.</summary>
    public SceneObject rain = null!;
    public Particles drops = null!;

    /// <summary>Where they land around whoever looks.</summary>
    public Transform splashes = null!;
    public SoundSource sound = null!;

    /// <summary>What the lever has moved, down in the dam.</summary>
    public SoundSource gates = null!;

    public RainGuests guests = null!;
    public SoundID? music, thunder;

    /// <summary>Stands opposite the sun, wherever one goes, and hangs there so long.</summary>
    public SceneObject rainbow = null!;
    public Billboard bow = null!;
    public float bowStays = 100;

    /// <summary>The quest that tells when the time has come.</summary>
    public string questId = "";

    /// <summary>In seconds: clouds gather, it rains, the air clears.</summary>
    public float gathers = 7, rains = 251, clears = 14;

    /// <summary>In seconds after the clouds have closed. One is heard a moment after it was seen; the first hides that another sky is there.</summary>
    public List<float> bolts = [0, 17, 44];

    /// <summary>While the clouds come and go, one sees only so far.</summary>
    public float thickest = 45;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false);
    static readonly HitFilter roofs = new(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false);

    float passed = -1, volume, groundBelow;

    /// <summary>Of whoever looks, and how fast he goes: in a car he meets the drops that fall ahead.</summary>
    Vector3 looksFrom, goes;
    bool isWatched;
    (Camera Camera, float Usual)? lit;
    DayTimes? times;

    [NotAuthored] public bool IsRaining { get; private set; }

    QuestSave? Quest => world.questSystem?.GetQuestSave(questId);

    public void Begin()
    {
        if (passed >= 0 && passed < gathers + rains + clears) return;
        passed = 0;
        lever.StaysDown = true;
        times = Stage.Scenes.FindFirst<DayTimes>();
    }

    public void EveryFrame(float seconds)
    {
        if (passed < 0) return;
        float before = passed;
        passed += seconds;
        float toEnd = gathers + rains;
        Watch(passed < toEnd + clears && IsNear());
        if (Passes(before, lever.seconds)) gates.Play();
        if (Passes(before, FirstThunder) || Passes(before, toEnd - clears)) Thunder();
        Light(before);
        if (Passes(before, gathers)) SetRaining(true, "rain");
        if (Passes(before, toEnd)) SetRaining(false, "after rain");
        Haze();
        if (IsRaining) Fall((passed - gathers) / rains, seconds);
        ShowBow(passed - toEnd - gathers / 2);
        if (passed > toEnd + clears) lever.StaysDown = false;
        if (passed > toEnd + clears + bowStays) passed = -1;
    }

    protected override void OnDisabled()
    {
        Watch(false);
        SeeAsUsual();
    }

    protected override void OnStarted()
    {
        lever.Interacted += Pulled;
        volume = sound.Volume;
        rain.Active = rainbow.Active = false;
        puddle.Active = Quest is { } quest && (quest.hasBeenEverCompleted || quest.currentClusterId > 1);
        // It may be pulled on any day, to hear that nothing comes.
        lever.EnableLever();
        lever.outline?.highlighted = false;
    }

    void Watch(bool on)
    {
        if (on == isWatched) return;
        isWatched = on;
        if (on) WorldState.Block(this, EBlocked.Errands);
        else WorldState.LetGo(this);
    }

    void Pulled(PullLever pulled)
    {
        if (Quest is { hasBeenEverCompleted: true } or { IsRunning: true }) Begin();
        else PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_sluice_dry", 3, 1));
    }

    bool Passes(float before, float moment) => before < moment && passed >= moment;

    void Thunder()
    {
        if (thunder != null) SoundManager.Inst?.Play(thunder, loop: false);
    }

    /// <summary>It gets dark below the clouds until they break, and for moments brighter than by day.</summary>
    void Light(float before)
    {
        float light = 0, dark = passed < gathers ? Gloom * Ease.InOutSine.At(passed / gathers) : 0;
        foreach (float bolt in bolts)
        {
            float since = passed - gathers - bolt;
            if (Passes(before, gathers + bolt + ThunderTravels)) Thunder();
            if (since > -FlashRises && since < FlashIsOver) light = since < 0 ? 1 + since / FlashRises : MathF.Exp(-since / FlashFades);
        }
        if (light == 0 && dark == 0)
        {
            SeeAsUsual();
            return;
        }
        if (lit == null && Stage.Drawing.Camera is { } camera) lit = (camera, camera.Exposure);
        if (lit is { } eyes && eyes.Camera.IsAlive()) eyes.Camera.Exposure = eyes.Usual * (1 - dark) * (1 + Blinding * light);
    }

    void SeeAsUsual()
    {
        if (lit is { } eyes && eyes.Camera.IsAlive()) eyes.Camera.Exposure = eyes.Usual;
        lit = null;
    }

    void SetRaining(bool on, string sky)
    {
        IsRaining = rain.Active = on;
        times?.Become(sky);
        if (!on)
        {
            guests.MayLeave();
            return;
        }
        sound.Play();
        puddle.Active = true;
        guests.Come();
        if (music != null) world.music?.PlayFor(music);
    }

    /// <summary>The air thickens until one sky can take the place of the other unseen.</summary>
    void Haze()
    {
        if (times?.Now?.Get<Sky>() is not { } sky) return;
        float fromChange = MathF.Min(MathF.Abs(passed - gathers), MathF.Abs(passed - gathers - rains));
        float usual = times.HazeOf(sky), share = Math.Clamp(fromChange / gathers, 0, 1);
        sky.HazeDistance = thickest * MathF.Pow(usual / thickest, share);
    }

    /// <summary>Comes with the sun and goes slowly.</summary>
    void ShowBow(float since)
    {
        float shown = Math.Clamp(MathF.Min(since, bowStays - since) / BowFades, 0, 1);
        rainbow.Active = shown > 0;
        if (!rainbow.Active || Stage.Drawing.Camera is not { } camera) return;
        rainbow.Transform.Position = camera.Transform.Position;
        bow.Color = bow.Color with { A = shown };
    }

    bool IsNear() => world.player is { } player && Vector3.Distance(player.Transform.Position, puddle.Transform.Position) < Sees;

    void Fall(float share, float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        Vector3 eyes = camera.Transform.Position;
        if (seconds > 0 && (eyes - looksFrom) / seconds is var speed) goes = speed.Length() > Fastest ? default : Vector3.Lerp(goes, speed, 1 - MathF.Exp(-Follows * seconds));
        looksFrom = eyes;
        // Behind the panes nobody wants to be rained on.
        drops.Clearance = camera.FreeOfSmoke > 0 ? Cabin : 0;
        Vector3 way = Vector3.Normalize(-goes * Slant - Vector3.UnitY * FallSpeed);
        rain.Transform.Position = eyes + camera.Transform.Forward * Ahead + (goes - way * FallSpeed) * UntilEyes;
        drops.Transform.Rotation = Angles.LookAlong(way);
        puddle.Transform.LocalScale = new Vector3(MathF.Sqrt(Math.Clamp(share * FullPuddle, 0.08f, 1)));
        splashes.Position = (eyes + goes * UntilSplashed) with { Y = groundBelow };
        if (Stage.Clock.Frame % FramesBetweenLooks != 0) return;
        bool isUnderRoof = Stage.Physics.Ray(eyes + drops.Clearance * Vector3.UnitY, Vector3.UnitY, RoofAbove, roofs, out _);
        drops.Emits = !isUnderRoof;
        if (Stage.Physics.Ray(eyes, -Vector3.UnitY, UnderEyes, ground, out Hit below)) groundBelow = below.Point.Y;
        sound.Volume = volume * (isUnderRoof ? 0.45f : 1) * Math.Clamp(MathF.Min(share, 1 - share) * 25, 0.05f, 1);
    }
}
