namespace Kestrum;

/// <summary>A wing that lies flat in the tail and rises when the car gets fast. A bought one in its place keeps it down.</summary>
public sealed class SpoilerAnimation : Component, ICarFeature, IEveryFrame, IChecked
{
    const float Above = 0.004f, Thick = 0.014f, LooksUp = 0.3f, Flat = 0.8f;

    /// <summary>In km/h.</summary>
    public float activationSpeed = 200;

    /// <summary>Seconds that it stays up at least.</summary>
    public float minActiveTime = 5;

    /// <summary>How far it rises, in meters, and how long that takes.</summary>
    public float spoilerMoveDistance = 0.14f, spoilerMoveDuration = 0.5f;

    /// <summary>How long somebody who asks for it may look at it.</summary>
    public float delayInterval = 3;

    /// <summary>The part it lies on, and how much of that it takes, in meters from its end.</summary>
    public string part = "trunk";
    public float depth = 0.17f, halfWidth = 0.56f;

    CarView? car;
    Transform? spoilerRoot;
    float up, timer;

    /// <summary>It is up, or on its way.</summary>
    [NotAuthored] public bool IsActive { get; private set; }

    /// <summary>For who wants to see it.</summary>
    public void AnimateSpoiler()
    {
        if (IsActive) return;
        (IsActive, timer) = (true, delayInterval + spoilerMoveDuration);
    }

    public void Init(CarModel model)
    {
        if (model.Parts.GetValueOrDefault(part) is not { _painter: { } painter } tail || tail.Object.Get<MeshView>()?.Mesh is not { } mesh || mesh.Slots.FirstOrDefault(static slot => slot.Name == MeshPainter.Outside) is not { } paint) return;
        // Behind its last flat corner the tail is round, and a wing there would have a ragged edge.
        float rear = 0;
        foreach (MeshVertex corner in mesh.Vertices)
            if (corner.Normal.Y > Flat && MathF.Abs(corner.Position.X) < halfWidth)
                rear = MathF.Min(rear, corner.Position.Z);
        Plane[] within = [new(0, 0, 1, -rear), new(0, 0, -1, rear + depth), new(1, 0, 0, halfWidth), new(-1, 0, 0, halfWidth)];
        if (Sheet.Cut(mesh, (slot, facing) => slot == paint && facing.Y > LooksUp, Above, Thick, paint, within) is not { } wing) return;
        (car, model.View.spoiler) = (model.View, this);
        spoilerRoot = Sheet.Hang(tail.Object, "rising spoiler", wing, painter).Transform;
        Strut(wing.Bounds, -1);
        Strut(wing.Bounds, 1);

        void Strut(Bounds bounds, int side)
        {
            // Down into the lid, where nobody sees its end.
            var size = new Vector3(0.02f, spoilerMoveDistance + 0.02f, 0.045f);
            Sheet.Hang(spoilerRoot!.Object, "strut", Sheet.Box(size, paint), painter).Transform.LocalPosition = bounds.Center + new Vector3(side * bounds.Size.X * 0.3f, -size.Y / 2 - 0.01f, 0);
        }
    }

    void IChecked.Check(Complaints complaints)
    {
        if (Object.FindBelow(part)?.Get<MeshView>()?.Mesh?.Slots.Any(static slot => slot.Name == MeshPainter.Outside) != true)
            complaints.Add(nameof(part), $"this car has no painted part '{part}' for a wing to lie on");
    }

    public void EveryFrame(float seconds)
    {
        if (car == null || spoilerRoot is not { Object.IsDestroyed: false }) return;
        bool isFast = car.IsDriving && car.Quorv.speed >= activationSpeed;
        if (isFast) (IsActive, timer) = (true, MathF.Max(timer, minActiveTime));
        else if ((timer -= seconds) <= 0) IsActive = false;
        float wanted = IsActive && car.Assembler?.GetCurrentPart("spoiler") is not { Flags.IsInstalled: true } ? 1 : 0;
        if (up == wanted) return;
        up = Smooth.Towards(up, wanted, seconds / spoilerMoveDuration);
        float way = 1 - (1 - up) * (1 - up);
        spoilerRoot.LocalPosition = Vector3.UnitY * (spoilerMoveDistance * way);
    }
}
