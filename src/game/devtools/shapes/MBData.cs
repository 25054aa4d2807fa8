namespace Kestrum;

/// <summary>A prism as somebody shaped it. Scenes use it as a template, "use": "shapes/kiosk"; ./play --scene shapes makes one.</summary>
[Authored]
public sealed class MBData
{
    public const int Top = 0, Bottom = 1, FirstWall = 2;

    /// <summary>In meters from the middle to the right and ahead, clockwise as seen from above.</summary>
    public List<Vector2> corners = [];

    /// <summary>In meters from the bottom, where it stands, to the top.</summary>
    public float height = 1;

    /// <summary>How it is turned about its own x, y and z, in degrees.</summary>
    public Vector3 angles;

    /// <summary>Top, bottom, and the walls from each corner to the next. Those that are left out have nothing special.</summary>
    public List<MBFace> faces = [];

    /// <summary>Of all faces without a look of their own.</summary>
    public MBColorData look = new();

    public List<MBAttachmentData> attachments = [];

    public int FaceCount => FirstWall + corners.Count;

    /// <summary>To be changed.</summary>
    public MBFace Face(int index)
    {
        while (faces.Count <= index) faces.Add(new MBFace());
        return faces[index];
    }

    public static bool IsWall(int face) => face >= FirstWall;

    /// <summary>With an edge ahead where their number is even, else a corner.</summary>
    public static List<Vector2> Regular(int count, float radius)
    {
        float step = MathF.Tau / count, first = count % 2 == 0 ? step / 2 : 0;
        return [.. Enumerable.Range(0, count).Select(corner => new Vector2(MathF.Sin(first + corner * step), MathF.Cos(first + corner * step)) * radius)];
    }
}

/// <summary>What is special about one face.</summary>
[Authored]
public sealed class MBFace
{
    /// <summary>Of top and bottom: how large beside what was drawn.</summary>
    [Limits(0.05f, 3)] public float scale = 1;

    /// <summary>Of walls: how many degrees they lean out towards the top, and how far they bow: out up to 1, in down to -1.</summary>
    [Limits(-60, 60)] public float tilt;
    [Limits(-1, 1)] public float curvature;

    /// <summary>None: it looks like the whole shape.</summary>
    public MBColorData? look;

    /// <summary>Of top and bottom: a band round the rim.</summary>
    public RibbonData? ribbon;
}

/// <summary>What a shape is painted with.</summary>
[Authored]
public sealed class MBColorData
{
    public Color color = new(0.8f, 0.8f, 0.8f);
    [Limits(0, 1)] public float metallic;
    [Limits(0, 1)] public float smoothness = 0.1f;

    /// <summary>One of those in config/shapes; none is plain paint.</summary>
    public string texture = "";
}

/// <summary>A trim band: how far it goes down the walls and stands out of them, and how round its edges are, in meters.</summary>
[Authored]
public sealed class RibbonData
{
    [Limits(0.005f, 2)] public float thickness = 0.16f;
    [Limits(0.005f, 2)] public float depth = 0.08f;
    [Limits(0, 1)] public float smoothRadius = 0.03f;
    public MBColorData? look;
}

/// <summary>Something that was put on a face.</summary>
[Authored]
public sealed class MBAttachmentData
{
    /// <summary>One of those in config/shapes.</summary>
    public string id = "";
    public int faceIndex;

    /// <summary>In meters from the middle of the face: to the right, up, and out of it.</summary>
    public Vector3 localPosition;

    /// <summary>In degrees, as seen from before the face.</summary>
    public float turn;
    [Limits(0.05f, 10)] public float size = 1;
}
