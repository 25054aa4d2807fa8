namespace Kestrum;

/// <summary>Counts the bumps while something fragile lies in the trunk. It shows only then, and at the last bump somebody hears of it.</summary>
public sealed class CarefulDriveUI : Component, IEveryFrame, IPhysicsStep
{
    const int FramesBetweenLooks = 8;
    const float Jumps = 1.7f, Swells = 1.25f, Settles = 0.4f; // of its usual size; seconds

    [Handed] readonly IWithCar world = null!;

    public SceneObject block = null!;
    public Label hitsText = null!;
    public Image failProgess = null!;

    /// <summary>Jumps with each bump, as the number does.</summary>
    public SceneObject sign = null!;
    public SoundID? bumpSound;

    public int MaxHits = 10;

    /// <summary>In meters a second.</summary>
    public float minimalVelocityForHit = 1.15f;
    public float animSpeed = 1, maxOffset = 0.05f, offsetChangePeriod = 0.3f;

    string watched = "";
    QuestSave counted = new();
    Action? _failCallback;
    readonly Jolts jolts = new();
    int shown = -1;
    float currentOffset, offsetChangeTime;

    /// <param name="save">Keeps the bumps for the next evening.</param>
    public void Init(string itemNameId, QuestSave save, Action failCallback)
    {
        (watched, counted, _failCallback) = (itemNameId, save, failCallback);
        Enabled = true;
    }

    /// <summary>Does nothing for who has been followed by somebody else.</summary>
    public void Stop(Action failCallback)
    {
        if (_failCallback != failCallback) return;
        _failCallback = null;
        Show(false);
    }

    public void EveryFrame(float seconds)
    {
        if (_failCallback == null) return;
        if (Stage.Clock.Frame % FramesBetweenLooks == 0)
        {
            bool isLoaded = world.mainCarView is { trunk: { } trunk } && trunk.CountItems(watched) > 0;
            // Whoever loads the cake anew has a fresh cake.
            if (block.Active && !isLoaded) counted.bumps = 0;
            Show(isLoaded);
        }
        if (block.Active) Animate(seconds);
    }

    public void PhysicsStep(float seconds)
    {
        if (!block.Active || world.mainCarView is not { trunk: { } trunk } car) return;
        int bumps = Math.Max(jolts.Feel(car.Rb, trunk.Transform.Position, minimalVelocityForHit, seconds), jolts.Rattle(car.Quorv, seconds));
        if (bumps > 0) Shake(bumps);
    }

    internal void Shake(int times)
    {
        counted.bumps += times;
        if (bumpSound != null) SoundManager.Inst?.Play(bumpSound, loop: false);
        Jump(sign, Jumps);
        Jump(hitsText.Object, Swells);
        if (counted.bumps < MaxHits) return;
        Show(false);
        _failCallback?.Invoke();
    }

    protected override void OnCreated()
    {
        block.Active = false;
        Quorv_Events.OnQuorvCollision += Touch;
    }

    protected override void OnDestroyed() => Quorv_Events.OnQuorvCollision -= Touch;

    void Touch(Quorv_CarController car, Contact contact)
    {
        if (block.Active && car == world.mainCarView?.Quorv) jolts.Touch(contact);
    }

    static void Jump(SceneObject what, float size)
    {
        what.Transform.LocalScale = new Vector3(size);
        what.Transform.ScaleTo(Vector3.One, Settles);
    }

    void Show(bool on)
    {
        if (on == block.Active) return;
        block.Active = on;
        (currentOffset, offsetChangeTime, shown) = (0, 0, -1);
        failProgess.Fill = 0;
    }

    /// <summary>It trembles like what it speaks of.</summary>
    void Animate(float seconds)
    {
        if (shown != counted.bumps) hitsText.Text = $"{shown = counted.bumps} / {MaxHits}";
        if ((offsetChangeTime -= seconds) <= 0) (offsetChangeTime, currentOffset) = (offsetChangePeriod, (2 * Random.Shared.NextSingle() - 1) * maxOffset);
        failProgess.Fill = Smooth.Towards(failProgess.Fill, Math.Clamp((float)counted.bumps / MaxHits + currentOffset, 0, 1), animSpeed * seconds);
    }
}
