namespace Kestrum;

/// <summary>Big doors that slide open for whoever comes, on foot or on wheels, and shut behind the last one.</summary>
public sealed class AutomaticDoors : Component, ITriggerEnter, ITriggerExit, IPhysicsStep
{
    /// <summary>Each knows from its model which way it slides, and how far.</summary>
    public List<Extras> doors = [];

    /// <summary>In meters a second.</summary>
    public float openSpeed = 2.4f;
    public float closeDelay = 2;
    public SoundSource? sound;

    readonly List<Collider> _playerObjectsInside = [];
    Vector3[] closed = [];
    float open, closeTimer;

    public void TriggerEnter(Collider other)
    {
        if (!other.IsTrigger && (other.Object.GetUpwards<PlayerController>() != null || other.Object.GetUpwards<Quorv_CarController>() != null)) _playerObjectsInside.Add(other);
    }

    public void TriggerExit(Collider other)
    {
        if (_playerObjectsInside.Remove(other) && _playerObjectsInside.Count == 0) closeTimer = closeDelay;
    }

    public void PhysicsStep(float seconds)
    {
        bool stays = _playerObjectsInside.Count > 0 || (closeTimer -= seconds) > 0;
        float wanted = stays ? 1 : 0;
        if (open == wanted)
        {
            if (sound is { IsPlaying: true }) sound.Stop();
            return;
        }
        if (sound is { IsPlaying: false }) sound.Play();
        open = Smooth.Towards(open, wanted, openSpeed * seconds / doors[0].Number("travel"));
        for (int i = 0; i < doors.Count; i++)
            doors[i].Transform.LocalPosition = closed[i] + doors[i].Direction("slide") * (doors[i].Number("travel") * open);
    }

    protected override void OnCreated() => closed = [.. doors.Select(static door => door.Transform.LocalPosition)];
}
