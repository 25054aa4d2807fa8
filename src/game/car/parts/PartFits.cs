namespace Kestrum;

/// <summary>How parts go home: a wheel slides onto its bolts, a seat along its rails, a pane sinks into rubber; see content/cars/fits.jsonc.</summary>
public sealed class PartFits : Asset
{
    [Authored("kinds")] public List<PartFit> kinds = [];

    /// <summary>For whatever no kind names.</summary>
    [Authored("others")] public PartFit others = new();

    public PartFit For(string place)
    {
        foreach (PartFit kind in kinds)
            foreach (string begins in kind.places)
                if (place.StartsWith(begins, StringComparison.Ordinal))
                    return kind;
        return others;
    }
}

/// <summary>The way home of one kind of part. It is described for the left side; on the right it is the same in a mirror.</summary>
[Authored]
public sealed class PartFit
{
    /// <summary>So the places begin that it is for.</summary>
    public string[] places = [];

    /// <summary>From the hands until it touches.</summary>
    public float seconds = 0.4f;

    /// <summary>The share of that time in which hands bring it before its place.</summary>
    public float brought = 0.5f;

    /// <summary>Where it begins its last stretch, seen from its place: outwards, up and ahead, in meters.</summary>
    public Vector3 before;

    /// <summary>How it is held there: the axis, as long as there are degrees.</summary>
    public Vector3 turned;

    /// <summary>What has a hinge: how far it still stands open.</summary>
    public float ajar;

    /// <summary>Of the last stretch: sheet metal falls, glass settles.</summary>
    public Ease ease = Ease.InQuad;

    /// <summary>Once it has touched, it trembles about this axis, so many degrees at first.</summary>
    public Vector3 trembles;

    /// <summary>What is said once it is tight; empty for the usual word.</summary>
    public string praise = "";

    /// <summary>It is light, and clicks into its clips: nobody needs a wrench for it until it is shaken loose.</summary>
    public bool clicksIn;

    /// <summary>Nobody needs a wrench for it: it waits so much of its last stretch before its place, until it gets a second push.</summary>
    public float waitsAt;

    /// <summary>What that push is called on the button.</summary>
    public string push = "";

    /// <summary>It shows that it works, if there is a charged battery. Otherwise there is nothing to praise but its bolts.</summary>
    public bool needsPower;

    /// <summary>Things of the car that it moves once, there and back, as long as there is power.</summary>
    public string[] sweeps = [];

    /// <summary>The front wheels follow it.</summary>
    public bool steers;

    /// <summary>What one hears of the car then, for so many seconds, and sees behind it.</summary>
    public SoundID? answer;
    public float answerSeconds = 1;
    public Template? puffs;

    /// <summary>Seen from the car: how much of the way is left, from 1 to 0.</summary>
    public Vector3 Offset(float left, int side) => before with { X = before.X * side } * left;

    public Quaternion Turn(float left, int side) => About(turned * left, side);

    public Quaternion Tremble(float swing, int side) => About(trembles * swing, side);

    static Quaternion About(Vector3 axis, int side)
    {
        // In a mirror a turn about the axis across it stays what it is.
        axis = new Vector3(axis.X, axis.Y * -side, axis.Z * -side);
        float degrees = axis.Length();
        return degrees < 0.01f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis / degrees, degrees * MathF.PI / 180);
    }
}
