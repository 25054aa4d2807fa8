/*
 * Takes a wheel from the player's hands onto the shaft, slides the nut against it and lets the
 * machine start. Do runs the whole path: it empties the hands, calls Attach, then calls Use on the
 * WheelBalancerControls found further up the tree. The wheel leaves through the callback that
 * Attach hangs on it, which ends in RemoveIfPlaced. OnCreated has to note where the nut waits
 * before Attach first moves it.
 */
namespace Kestrum;

/// <summary>The shaft that takes a wheel, and at once the machine turns it.</summary>
public sealed class WheelBalancerSlot : Usable, ICommanded
{
    const float HalfNut = 0.0225f;

    /// <summary>Farther from the axle are the bolts.</summary>
    const float Middle = 0.035f;

    public Transform attachementPoint = null!;

    /// <summary>Presses the wheel against the machine. Without one it waits at the end of the shaft.</summary>
    public Transform nut = null!;

    Vector3 nutWaits;

    [NotAuthored] public MainCarPart? carPart { get; private set; }

    public bool isWheelAttached => carPart.IsAlive();
    public override Offer? MainNow => carPart is { Flags.isBalanced: false } ? main : null;
    public override Offer? OtherNow => isWheelAttached ? other : null;

    public override bool IsSeenThrough(PlayerState player) => carPart is { Flags.isBalanced: true } && player.HeldPart == null;

    public override void Use(PlayerController player) => Object.GetUpwards<WheelBalancerControls>()?.Use(player);
    public override void UseOther(PlayerController player) => Object.GetUpwards<WheelBalancerControls>()?.UseOther(player);

    public Need? NeededFor(ECommand command, PlayerController player) =>
        command == ECommand.AttachWheelToBalancer && isWheelAttached ? new Need("prompt_no_wheel_attached") : null;

    public void Do(ECommand command, PlayerController player)
    {
        if (command != ECommand.AttachWheelToBalancer || player.state.HeldPart is not { } wheel) return;
        player.Hands.SetHeldPartNull();
        Attach(wheel);
        player.world.asmSounds?.PlayInstalled3();
        player.assembler?.OnResetHeldPart(wheel);
        if (Object.GetUpwards<WheelBalancerControls>() is not { } machine) return;
        machine.ToggleVisualization(false);
        machine.Use(player);
    }

    public void Attach(MainCarPart wheel)
    {
        carPart = wheel;
        // The callback holds this very wheel, so a call that comes after another wheel has gone on
        // finds a different carPart and changes nothing.
        wheel.TakenFromPlace = () => RemoveIfPlaced(wheel);
        wheel.Flags.IsHeld = false;
        wheel.heldPart.PlaceAt(attachementPoint);
        nut.LocalPosition = nutWaits with { X = PlaceOn(wheel) };
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        nutWaits = nut.LocalPosition;
    }

    /// <summary>Where the nut touches its middle, since each rim is as deep as it likes. The shaft leads out along -X.</summary>
    float PlaceOn(MainCarPart wheel)
    {
        // Measured in the space of the nut's parent, because the result becomes the nut's local X.
        // The nut must have a parent.
        Transform shaft = nut.Object.Parent!.Transform;
        List<MeshView> views = [];
        wheel.Object.GetInTree(views);
        // Starting from 0, only corners on the -X side can move it.
        float face = 0;
        foreach (MeshView view in views)
            foreach (MeshVertex corner in view.Mesh is { } mesh ? mesh.Vertices : [])
            {
                Vector3 place = shaft.PointToLocal(view.Transform.PointToWorld(corner.Position));
                if (place.Y * place.Y + place.Z * place.Z < Middle * Middle) face = MathF.Min(face, place.X);
            }
        // A face at -0.1 puts the nut at -0.1225, half its own thickness further out. If it waits
        // at -0.12, it stays there, as it may not leave the shaft's end. With no corner near the
        // axle it waits too.
        return face < 0 ? MathF.Max(face - HalfNut, nutWaits.X) : nutWaits.X;
    }

    public void RemoveIfPlaced(MainCarPart part)
    {
        if (carPart != part) return;
        carPart = null;
        nut.LocalPosition = nutWaits;
    }
}
