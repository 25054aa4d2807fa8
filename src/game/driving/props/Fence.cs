namespace Kestrum;

/// <summary>Boards on posts. Who leans against them pushes them aside; who drives into them goes through, and pays with speed and a small dent.</summary>
[Needs<Quorv_Prop>]
public sealed class Fence : Component, IContactBegin, IPutUpAgain
{
    const float BreaksFrom = 3, Upwards = 0.3f; // m/s, of its speed

    static readonly Vector3 bruise = new(0.3f, 0.12f, 0.12f); // meters

    /// <summary>What flies about, where it stood in the whole.</summary>
    public Template pieces = null!;

    /// <summary>In newton seconds: what it takes from a car.</summary>
    public float resistance = 600;

    /// <summary>How hard it hits the bumper, as <see cref="Quorv_Damage"/> counts.</summary>
    public float dent = 0.55f;
    public SoundID? sound;

    BrokenPieces? broken;
    bool breaks;

    public void ContactBegin(Contact contact)
    {
        // Each part of a car that touches it tells of it.
        if (breaks || contact.OtherBody?.Object.Get<Quorv_CarController>() is not { } car || contact.RelativeVelocity.Length() < BreaksFrom) return;
        breaks = true;
        Vector3 place = contact.Points.Length > 0 ? contact.Points[0] : Transform.Position, bumper = car.VisibleRoot.Transform.PointToLocal(place);
        SoundManager.Inst?.PlayAt(sound, place);
        car.BeHeldBack(resistance);
        car.Damage?.Hit(new Bounds(bumper - bruise, bumper + bruise), dent);
        StartRoutine(FlyApart(Push.By(car, Transform.Position, Upwards)));
    }

    public void PutUpAgain()
    {
        breaks = false; // somebody may have cleared it away in the very moment
        if (broken.IsAlive()) broken.Object.Active = false;
    }

    /// <summary>Not before the car has felt what it was: something without a body is a wall to it.</summary>
    IEnumerator<Wait> FlyApart(Vector3 push)
    {
        yield return Wait.Frame;
        if (!broken.IsAlive()) broken = pieces.Spawn<BrokenPieces>(Object.Parent)!;
        else broken.ResetPieces();
        broken.Transform.SetPose(Transform.Position, Transform.Rotation);
        broken.AddForce(push);
        breaks = false;
        Object.Get<Quorv_Prop>()!.ClearAway();
    }
}
