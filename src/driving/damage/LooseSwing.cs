namespace Kestrum;

/// <summary>
/// A piece of a car that only hangs on one side, and is thrown about by its weight, by the car and by the wind. A body on a
/// joint would leave its hinge by centimetres in each crash, and throw the car over when that is put elsewhere.
/// </summary>
sealed class LooseSwing
{
    const float WindGrip = 0.05f; // sheet metal is large and light
    const float Friction = 1.2f, Bounce = 0.3f;
    const float LongestStep = 0.03f;
    const float Rests = 0.6f; // radians a second
    const float Wide = 0.8f; // metres; screwed on at both ends
    const float Play = 4 * (MathF.PI / 180), Stiff = 14; // of what a bolt still holds, and how much more slowly it moves there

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
    public bool IsShut => angle <= 0 && MathF.Abs(speed) < Rests;
    public Vector3 FreeEnd => thing.Parent!.Transform.PointToWorld(pivot + Vector3.Transform(arm * 2, Turn));

    /// <summary>Of its middle, beside that of the car.</summary>
    public Vector3 Velocity => thing.Parent!.Transform.DirectionToWorld(Vector3.Cross(axis, Vector3.Transform(arm, Turn)) * speed);
    public Vector3 Turning => thing.Parent!.Transform.DirectionToWorld(axis * speed);

    Quaternion Turn => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>With a hinge it opens; a bumper that was hit on one side sags there; all else dangles from where it sat.</summary>
    public static LooseSwing Of(SceneObject thing, DetachablePartConfig config, Vector3 hit)
    {
        Transform at = thing.Transform;
        if (thing.Get<Extras>() is { } notes && notes.Has("hinge"))
        {
            float open = notes.Number("open");
            Vector3 face = config.partType == DetachablePartType.Door ? Vector3.UnitX * MathF.Sign(at.LocalPosition.X) : Vector3.UnitY;
            return new LooseSwing(thing, at.LocalPosition, Vector3.Transform(Vector3.Normalize(notes.Axis("hinge")), at.LocalRotation) * MathF.Sign(open), MathF.Abs(open), face);
        }
        Vector3 middle = MiddleOf(thing), pivot = at.LocalPosition;
        bool isWide = thing.GetInTree<MeshView>()?.Mesh?.Bounds.Size.X > Wide;
        if (isWide) pivot = middle with { X = thing.Parent!.Transform.PointToLocal(hit).X > middle.X ? middle.X - 0.65f : middle.X + 0.65f };
        float down = MathF.Sign(Vector3.Cross(middle - pivot, -Vector3.UnitY).Z);
        return new LooseSwing(thing, pivot, Vector3.UnitZ * (down == 0 ? 1 : down), config.sags, Vector3.UnitZ);
    }

    public void Open(float radiansASecond) => speed += radiansASecond;

    /// <summary>Tells how hard it knocked against its end, in radians a second. Pull and wind are as the world has them, the torque as the thing has it.</summary>
    /// <param name="isHeld">By its last bolts, which leave it little room.</param>
    public float Step(Vector3 pull, Vector3 wind, Vector3 torqueBySpeed, float seconds, bool isHeld = false)
    {
        float most = isHeld ? MathF.Min(Play, furthest) : furthest;
        seconds = MathF.Min(seconds, LongestStep);
        Vector3 torque = Vector3.Transform(torqueBySpeed, Turn * rest) * -thing.Transform.DirectionToLocal(wind).Z;
        Transform carrier = thing.Parent!.Transform;
        (pull, wind) = (carrier.DirectionToLocal(pull), carrier.DirectionToLocal(wind));
        Vector3 lever = Vector3.Transform(arm, Turn), across = Vector3.Transform(face, Turn);
        float against = Vector3.Dot(wind, across);
        Vector3 force = pull + across * (against * MathF.Abs(against) * WindGrip);
        speed += Vector3.Dot(Vector3.Cross(lever, force), axis) / lever.LengthSquared() * seconds;
        speed += Vector3.Dot(torque, axis) / (ThrownPart.Mass * lever.LengthSquared()) * seconds;
        speed -= speed * (isHeld ? Stiff : Friction) * seconds;
        angle += speed * seconds;

        float knock = 0;
        if (angle < 0 || angle > most)
        {
            knock = MathF.Abs(speed);
            angle = Math.Clamp(angle, 0, most);
            speed *= -Bounce;
        }
        thing.Transform.SetLocalPose(pivot + Vector3.Transform(place - pivot, Turn), Turn * rest);
        return knock;
    }

    /// <summary>Beside its own parent, as it hangs now.</summary>
    static Vector3 MiddleOf(SceneObject thing) =>
        thing.Transform.LocalPosition + Vector3.Transform(thing.GetInTree<MeshView>()?.Mesh?.Bounds.Center ?? Vector3.UnitX * 0.1f, thing.Transform.LocalRotation);
}
