namespace Kestrum;

/// <summary>
/// Right before the player's eyes: the amplifier's terminals on the left, the loudspeaker's on the right, and between them its
/// cone, which plays a piece of a tune for each wire that is right.
/// </summary>
public sealed class WiringPanel : Component
{
    /// <summary>In meters, as the panel is made.</summary>
    const float RowHeight = 0.052f, Aside = 0.205f, Front = 0.021f, InHand = 0.03f;

    /// <summary>How much of it there is, how many of its meters the picture is high, and how far below the middle it hangs.</summary>
    const float Size = 0.5f, Picture = 0.61f, Below = 0.024f;
    const float RisesIn = 0.22f, RisesBy = 0.5f, Jolt = 2.2f, JoltSeconds = 0.35f;

    /// <summary>Where the tune is at its best, and how much of it one wire is worth.</summary>
    const float TuneFrom = 21, PieceSeconds = 0.75f, FadesIn = 0.12f;
    const float ConeMoves = 0.012f;

    readonly float[] bands = new float[InteriorSound.BandsCount];

    public Transform cone = null!;
    public Template socket = null!, wire = null!;
    public Particles sparks = null!;
    public SoundSource tune = null!;

    float risen, plays, loud, sinceSpark = JoltSeconds;

    public Transform AddSocket(WireEnd end, int rows, Color color)
    {
        Transform made = socket.Spawn(Object).Transform;
        made.LocalPosition = new Vector3(end.IsRight ? -Aside : Aside, ((rows - 1) / 2f - end.Row) * RowHeight, Front);
        made.Object.GetInTree<MeshView>()!.Change("wire_color").Color = color;
        return made;
    }

    public HangingWire AddWire() => wire.Spawn<HangingWire>(Object)!;

    /// <summary>Where a plug is that he holds at this place of the picture.</summary>
    public Vector3 InHandAt(Vector2 pixel, Camera eye)
    {
        (Vector3 from, Vector3 way) = eye.RayAt(pixel);
        (from, way) = (Transform.PointToLocal(from), Transform.PointToLocal(from + way) - Transform.PointToLocal(from));
        return from + way * ((Front + InHand - from.Z) / way.Z);
    }

    public void PlayPiece(float volume, bool isLast) => (plays, loud) = (isLast ? float.PositiveInfinity : PieceSeconds, volume);

    public void Spark(Transform at)
    {
        sparks.Transform.Position = at.Position;
        sparks.Play();
        sinceSpark = 0;
    }

    /// <summary>Goes along with his eyes.</summary>
    public void Show(Camera eye, float seconds)
    {
        risen = Math.Min(risen + seconds / RisesIn, 1);
        sinceSpark += seconds;
        Transform view = eye.Transform;
        float ahead = Size * Picture / 2 / MathF.Tan(eye.FieldOfView * MathF.PI / 360), below = Size * (Below + RisesBy * (1 - Ease.OutCubic.At(risen)));
        float jolt = Jolt * MathF.Max(1 - sinceSpark / JoltSeconds, 0) * MathF.Sin(sinceSpark * 70);
        Transform.SetPose(view.PointToWorld(new Vector3(0, -below, ahead)), view.Rotation * Angles.ToRotation(new Vector3(0, 180, jolt)));
        Transform.LocalScale = new Vector3(Size);
        Play(seconds);
    }

    void Play(float seconds)
    {
        plays -= seconds;
        if (plays > 0 && !tune.IsPlaying)
        {
            if (tune.IsPaused) tune.Resume();
            else
            {
                tune.Play();
                tune.Seconds = TuneFrom;
            }
        }
        tune.Volume = loud * Math.Clamp(plays / FadesIn, 0, 1);
        if (plays <= 0 && tune.IsPlaying) tune.Pause();
        tune.ReadSpectrum(bands);
        cone.LocalPosition = new Vector3(0, 0, ConeMoves * Math.Min(bands[0], 1));
    }
}
