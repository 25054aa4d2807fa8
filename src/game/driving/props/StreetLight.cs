namespace Kestrum;

/// <summary>A lamp or a traffic light beside the road, or a snowman: stands there in one piece until a car comes, then there are several.</summary>
public sealed class StreetLight : Component, IFragile, IContactBegin, IPutUpAgain
{
    const float MinSpeed = 2, Pushes = 0.5f, Upwards = 0.25f, ComesBackAfter = 21, LooksAgainAfter = 1.5f;

    BrokenPieces? broken;
    Lamp? lamp;
    LensFlare? flare;
    bool _isBroken;
    Routine? comingBack;

    public event Action<StreetLight>? BrokenCallback;

    public Template brokenTemplate = null!;
    public SceneObject fullModel = null!;
    public Transform? visualCenter;

    /// <summary>Metres from its foot to its light, and no further: others stand near.</summary>
    public float armsLength = 1.9f;

    /// <summary>In newton seconds: what it takes from a car.</summary>
    public float resistance = 3400;

    /// <summary>Kilograms. Lighter things bounce off.</summary>
    public float leastMass = 150;

    /// <summary>Put up again when nobody looks.</summary>
    public bool comesBack = true;

    /// <summary>What flies about in the first moment.</summary>
    public Particles? burst;
    public SoundID? sound;

    public bool IsBroken => _isBroken;

    /// <summary>Its light stands in a list of its own, since it shines only at night.</summary>
    public void Break(Vector3 force)
    {
        if (_isBroken) return;
        _isBroken = true;
        fullModel.Active = false;
        if (broken == null) broken = brokenTemplate.Spawn<BrokenPieces>(Object.Parent)!;
        else broken.ResetPieces();
        broken.Transform.SetPose(fullModel.Transform.Position, fullModel.Transform.Rotation);
        broken.AddForce(force);
        SetSolid(false);
        SetLight(false);
        SoundManager.Inst?.PlayAt(sound, Transform.Position);
        burst?.Play();
        if (comesBack) comingBack = StartRoutine(ComeBack());
        BrokenCallback?.Invoke(this);
    }

    public void DestroySelf() => Break(-2 * Transform.Forward);

    public bool TryBreak(Quorv_CarController car)
    {
        Vector3 speed = car.RB.Velocity;
        // Whoever stands with his nose at it and wants on pushes it over.
        bool pushes = (car.direction < 0 ? car.brakeInput_P : car.throttleInput_P) > Pushes;
        if (_isBroken || speed.Length() < MinSpeed && !pushes) return false;
        Break(Push.By(car, Transform.Position, Upwards));
        car.BeHeldBack(resistance);
        return true;
    }

    public void ContactBegin(Contact contact)
    {
        float speed = contact.RelativeVelocity.Length();
        if (_isBroken || speed < MinSpeed || contact.OtherBody is not { } other || other.Mass < leastMass) return;
        Vector3 way = (visualCenter ?? Transform).Position - other.Transform.Position;
        Break(Push.Limit(speed * ((way.Length() < 1e-5f ? Vector3.Zero : Vector3.Normalize(way)) + Vector3.UnitY * Upwards)));
    }

    IEnumerator<Wait> ComeBack()
    {
        yield return Wait.Seconds(ComesBackAfter);
        while (!Unseen.Is(Transform.Position, Stage)) yield return Wait.Seconds(LooksAgainAfter);
        PutUpAgain();
    }

    public void PutUpAgain()
    {
        if (!_isBroken) return;
        comingBack?.Stop();
        _isBroken = false;
        if (broken.IsAlive()) broken.Object.Active = false;
        fullModel.Active = true;
        SetSolid(true);
        SetLight(true);
    }

    void SetSolid(bool on)
    {
        foreach (Component component in Object.Components)
            if (component is Collider collider)
                collider.Enabled = on;
    }

    void SetLight(bool on)
    {
        if (!on && Stage.Scenes.FindFirst<LampsOfTheRoad>() is { } shining) (lamp, flare) = shining.Nearest(Transform.Position, armsLength);
        lamp?.Enabled = on;
        flare?.Enabled = on;
        if (on) (lamp, flare) = (null, null);
    }
}
