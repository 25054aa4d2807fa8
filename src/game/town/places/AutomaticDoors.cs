/*
 * Trigger events keep a list of the player's and the cars' colliders inside, and PhysicsStep turns
 * it into motion. The first to come while the doors count as shut picks the side and sets
 * targetAngle. When the last has left, closeTimer runs down and the target goes back to zero.
 */
namespace Kestrum;

/// <summary>A pair of big doors that swing away from whoever comes, on foot or on wheels, and shut behind the last one.</summary>
public sealed class AutomaticDoors : Component, ITriggerEnter, ITriggerExit, IPhysicsStep
{
    const float DegreesPerSpeed = 60;

    /// <summary>The left and the right one, seen from within.</summary>
    public List<Transform> doors = [];

    /// <summary>In sixties of degrees a second.</summary>
    public float openSpeed = 2;

    /// <summary>In degrees.</summary>
    public float openAngle = 90;
    public float closeDelay = 2;
    public SoundSource? sound;

    readonly List<Collider> _playerObjectsInside = [];
    Quaternion[] closedRotations = [];
    bool isOpen;
    float closeTimer, angle, targetAngle;

    public void TriggerEnter(Collider other)
    {
        if (other.IsTrigger || (other.Object.GetUpwards<PlayerController>() == null && other.Object.GetUpwards<Quorv_CarController>() == null)) return;
        _playerObjectsInside.Add(other);
        if (!isOpen) OpenAwayFrom(other.Transform.Position);
    }

    public void TriggerExit(Collider other)
    {
        // Remove fails for a collider that TriggerEnter turned away, so a passing stranger cannot
        // restart the delay.
        if (_playerObjectsInside.Remove(other) && _playerObjectsInside.Count == 0) closeTimer = closeDelay;
    }

    public void PhysicsStep(float seconds)
    {
        // The timer runs only while nobody is inside; whoever returns in time halts it, and the
        // next leaving sets it afresh.
        if (isOpen && _playerObjectsInside.Count == 0 && (closeTimer -= seconds) <= 0) (isOpen, targetAngle) = (false, 0);
        if (angle == targetAngle)
        {
            if (sound is { IsPlaying: true }) sound.Stop();
            return;
        }
        if (sound is { IsPlaying: false }) sound.Play();
        // With openSpeed 2 that is 120 degrees a second, or 2.4 for a step of 0.02 s.
        angle = Smooth.Towards(angle, targetAngle, openSpeed * DegreesPerSpeed * seconds);
        for (int i = 0; i < doors.Count; i++)
            doors[i].LocalRotation = closedRotations[i] * Quaternion.CreateFromAxisAngle(Vector3.UnitY, (i == 0 ? angle : -angle) * (MathF.PI / 180));
    }

    /// <summary>
    /// Matched to doors by index, so the list must keep its order and length afterwards.
    /// </summary>
    protected override void OnCreated() => closedRotations = [.. doors.Select(static door => door.LocalRotation)];

    void OpenAwayFrom(Vector3 comer)
    {
        bool comesFromOutside = Vector3.Dot(comer - doors[0].Position, Transform.Forward) > 0;
        (isOpen, targetAngle) = (true, comesFromOutside ? openAngle : -openAngle);
    }
}
