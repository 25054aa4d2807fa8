namespace Kestrum;

/// <summary>What the picture tells of blows, of rough ground and of speed.</summary>
public sealed partial class Quorv_Camera
{
    const float PushFades = 5, PushArrives = 18;
    const float SoftestBlow = 400, HardestBlow = 14000; // newton seconds
    const float FurthestPush = 0.4f, WidestTurn = 5; // metres, degrees
    const float RattlesFrom = 6000, Rattle = 0.14f, RattleFades = 1.6f; // newton seconds, metres, a second
    const float TremblesFrom = 90, TremblesMost = 260; // km/h
    const float Tremble = 0.022f, Jolts = 0.05f; // metres, at full speed and on the roughest ground
    const float Shoves = 0.03f, ShovesFade = 3; // metres, a second

    /// <summary>Push the camera off its place; it comes back by itself.</summary>
    [NotAuthored] public Vector3 collisionPos;
    [NotAuthored] public Quaternion collisionRot = Quaternion.Identity;

    Vector3 pushed;
    float rattles, shoves;
    Quaternion turned = Quaternion.Identity;

    void FeelBlow(Quorv_CarController car, Contact contact)
    {
        // Too soft for a blow, but whoever pushes somebody along would think that his engine fails.
        if (car == Car && car.IsShoving(contact)) shoves = 1;
        Feel(car, contact.Normal * contact.Impulse);
    }

    void Feel(Quorv_CarController car, Vector3 push)
    {
        float impulse = push.Length();
        if (car != Car || impulse < SoftestBlow) return;
        float force = MathF.Sqrt(MathF.Min((impulse - SoftestBlow) / (HardestBlow - SoftestBlow), 1)); // a board is felt, too
        if (car.Parts is not { IsRacing: true }) rattles = MathF.Max(rattles, Math.Clamp((impulse - RattlesFrom) / (HardestBlow - RattlesFrom), 0, 1));
        Vector3 way = Transform.DirectionToLocal(push / impulse);
        collisionPos += way * (force * FurthestPush);
        if (collisionPos.Length() > FurthestPush) collisionPos *= FurthestPush / collisionPos.Length();
        collisionRot = Quaternion.Slerp(collisionRot, Angles.ToRotation(new Vector3(-way.Z, 0, -way.X) * WidestTurn), force);
    }

    void Shake(Quorv_CarController car, float seconds)
    {
        float fades = MathF.Min(PushFades * seconds, 1), arrives = MathF.Min(PushArrives * seconds, 1);
        collisionPos = Vector3.Lerp(collisionPos, Vector3.Zero, fades);
        collisionRot = Quaternion.Slerp(collisionRot, Quaternion.Identity, fades);
        rattles = MathF.Max(rattles - RattleFades * seconds, 0);
        shoves = MathF.Max(shoves - ShovesFade * seconds, 0);
        (pushed, turned) = (Vector3.Lerp(pushed, collisionPos, arrives), Quaternion.Slerp(turned, collisionRot, arrives));
        pivot.Transform.SetLocalPose(pushed + Trembling(car), turned);
    }

    /// <summary>Too little to see by itself; without it 200 km/h look like 100.</summary>
    Vector3 Trembling(Quorv_CarController car)
    {
        if (!car.IsGrounded()) return Vector3.Zero;
        float fast = Math.Clamp((EvenSpeed - TremblesFrom) / (TremblesMost - TremblesFrom), 0, 1);
        float rough = (1 - car.FrontAxle?.leftWheelCollider?.Ground.sidewaysStiffness ?? 0) * MathF.Min(EvenSpeed / TremblesFrom, 1);
        float size = Tremble * fast + Jolts * rough + Rattle * rattles + Shoves * shoves, time = (float)Stage.Clock.Seconds;
        return size * new Vector3(0.6f * MathF.Sin(time * 41) * MathF.Sin(time * 13), MathF.Sin(time * 53) * MathF.Sin(time * 17 + 1), 0);
    }
}
