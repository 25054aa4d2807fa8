namespace Kestrum;

/// <summary>A piece of a car that only hangs on one side, and is thrown about by its weight, by the car and by the wind.</summary>
sealed class LooseSwing
{
    const float WindGrip = 0.05f, WindBelow = 0.016f; // sheet metal is large and light; air also gets below it
    const float Friction = 1.2f, Bounce = 0.3f;
    const float LongestStep = 0.03f;
    const float BumperSags = 12, SpoilerSags = 4, MirrorSags = 70;
    const float Wide = 0.8f; // metres; screwed on at both ends

    readonly SceneObject thing;
    readonly Vector3 place, pivot, axis, arm, face;
    readonly Quaternion rest;
    readonly float furthest;
    float angle, speed;

    LooseSwing(SceneObject thing, Vector3 pivot, Vector3 axis, float furthest, Vector3 face)
    {
        (this.thing, this.pivot, this.axis, this.furthest, this.face) = (thing, pivot, axis, furthest * (MathF.PI / 180), face);
        (place, rest) = (thing.Transform.LocalPosition, thing.Transform.LocalRotation);
        arm = MiddleOf(thing) - pivot;
    }

    /// <summary>It hangs there as far as it can.</summary>
    public bool IsAtEnd => angle > furthest * 0.95f;
    public Vector3 FreeEnd => thing.Parent!.Transform.PointToWorld(pivot + Vector3.Transform(arm * 2, Turn));

    /// <summary>Of its middle, beside that of the car.</summary>
    public Vector3 Velocity => thing.Parent!.Transform.DirectionToWorld(Vector3.Cross(axis, Vector3.Transform(arm, Turn)) * speed);
    public Vector3 Turning => thing.Parent!.Transform.DirectionToWorld(axis * speed);

    Quaternion Turn => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>With a hinge it opens; a bumper that was hit on one side sags there; all else dangles from where it sat.</summary>
    public static LooseSwing Of(SceneObject thing, DetachablePartType type, Vector3 hit)
    {
        Transform at = thing.Transform;
        if (thing.Get<Extras>() is { } notes && notes.Has("hinge"))
        {
            float open = notes.Number("open");
            Vector3 face = type == DetachablePartType.Door ? Vector3.UnitX * MathF.Sign(at.LocalPosition.X) : Vector3.UnitY;
            return new LooseSwing(thing, at.LocalPosition, Vector3.Transform(Vector3.Normalize(notes.Axis("hinge")), at.LocalRotation) * MathF.Sign(open), MathF.Abs(open), face);
        }
        bool isBumper = type is DetachablePartType.Bumper_F or DetachablePartType.Bumper_R;
        Vector3 middle = MiddleOf(thing), pivot = at.LocalPosition;
        bool isSpoiler = !isBumper && thing.GetInTree<MeshView>()?.Mesh?.Bounds.Size.X > Wide;
        if (isBumper || isSpoiler) pivot = middle with { X = thing.Parent!.Transform.PointToLocal(hit).X > middle.X ? middle.X - 0.65f : middle.X + 0.65f };
        float down = MathF.Sign(Vector3.Cross(middle - pivot, -Vector3.UnitY).Z);
        return new LooseSwing(thing, pivot, Vector3.UnitZ * (down == 0 ? 1 : down), isBumper ? BumperSags : isSpoiler ? SpoilerSags : MirrorSags, Vector3.UnitZ);
    }

    /// <summary>Tells how hard it knocked against its end, in radians a second. Pull and wind are as the world has them.</summary>
    public float Step(Vector3 pull, Vector3 wind, float seconds)
    {
        seconds = MathF.Min(seconds, LongestStep);
        Transform carrier = thing.Parent!.Transform;
        (pull, wind) = (carrier.DirectionToLocal(pull), carrier.DirectionToLocal(wind));
        Vector3 lever = Vector3.Transform(arm, Turn), across = Vector3.Transform(face, Turn);
        float against = Vector3.Dot(wind, across);
        Vector3 force = pull + across * (against * MathF.Abs(against) * WindGrip + wind.LengthSquared() * WindBelow);
        speed += Vector3.Dot(Vector3.Cross(lever, force), axis) / lever.LengthSquared() * seconds;
        speed -= speed * Friction * seconds;
        angle += speed * seconds;

        float knock = 0;
        if (angle < 0 || angle > furthest)
        {
            knock = MathF.Abs(speed);
            angle = Math.Clamp(angle, 0, furthest);
            speed *= -Bounce;
        }
        thing.Transform.SetLocalPose(pivot + Vector3.Transform(place - pivot, Turn), Turn * rest);
        return knock;
    }

    /// <summary>Beside its own parent, as it hangs now.</summary>
    static Vector3 MiddleOf(SceneObject thing) =>
        thing.Transform.LocalPosition + Vector3.Transform(thing.GetInTree<MeshView>()?.Mesh?.Bounds.Center ?? Vector3.UnitX * 0.1f, thing.Transform.LocalRotation);
}
