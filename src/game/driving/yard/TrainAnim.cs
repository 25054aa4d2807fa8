namespace Kestrum;

/// <summary>The train comes by while somebody is there to see it. It cannot stop, and does not try.</summary>
public sealed class TrainAnim : Component, IEveryFrame, IPhysicsStep
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithCar cars = null!;

    public enum TrainState { Waiting, Moving }

    const float HalfWidth = 1.9f, Aside = 3.4f, LooksAhead = 5;

    TrainState _currentState;
    Vector3 _initialPosition;
    bool _playerNearby;
    Transform departure = null!;
    Transform? watched;

    /// <summary>In meters a second, and seconds.</summary>
    public float trainSpeed = 15, moveDuration = 20, waitDuration = 60;
    public float triggerDistance = 350;

    /// <summary>So long before it comes, the crossing knows.</summary>
    public float warnsAhead = 7;

    /// <summary>From the first buffer to the last.</summary>
    public float length = 38;
    public SceneObject trainModel = null!;
    public Particles? particles;
    public SoundID? whistle;
    public LevelCrossing? crossing;

    [NotAuthored] public float _stateTimer { get; private set; }
    public TrainState State => _currentState;

    public void OnPlayerProximityChanged(bool isNear)
    {
        if (isNear == _playerNearby) return;
        _playerNearby = isNear;
        if (!isNear) Reset();
    }

    /// <summary>As if one had waited for it already.</summary>
    public void ComeSoon(float seconds) => _stateTimer = _currentState == TrainState.Waiting ? MathF.Min(_stateTimer, seconds) : _stateTimer;

    protected override void OnStarted()
    {
        _initialPosition = Transform.Position;
        departure = Object.Scene!.Add($"{Object.Name} sets out").Transform;
        departure.Position = _initialPosition;
        Reset();
    }

    public void EveryFrame(float seconds)
    {
        // It waits for the car: who has one will want to tell of it.
        Transform? who = cars.mainCarView?.Transform ?? world.player?.Transform;
        if (who != watched) Watch(who);
        if (!_playerNearby) return;

        float before = _stateTimer;
        _stateTimer -= seconds;
        if (_currentState == TrainState.Waiting)
        {
            if (before > warnsAhead && _stateTimer <= warnsAhead) crossing?.Close();
            if (_stateTimer <= 0) SetOut();
        }
        else if (_stateTimer <= 0) Reset();
        else if (crossing is { IsClosed: true } && Behind(crossing.Transform.Position) > length) crossing.Open();
    }

    public void PhysicsStep(float seconds)
    {
        if (_currentState != TrainState.Moving) return;
        Transform.Position += Transform.Forward * (trainSpeed * seconds);
        if (world.player is { state.flags.IsInCar: false } player) PutAside(player);
    }

    void Watch(Transform? who)
    {
        if (watched != null) DistanceMonitor.Instance.Unsubscribe(watched, departure);
        watched = who;
        if (who != null) DistanceMonitor.Instance.Subscribe(who, departure, triggerDistance, OnPlayerProximityChanged, ifInside: true);
        else OnPlayerProximityChanged(false);
    }

    void SetOut()
    {
        (_currentState, _stateTimer) = (TrainState.Moving, moveDuration);
        trainModel.Active = true;
        particles?.Play();
        if (whistle != null) SoundManager.Inst?.PlayAt(whistle, crossing?.Transform.Position ?? Transform.Position);
    }

    void Reset()
    {
        (_currentState, _stateTimer) = (TrainState.Waiting, waitDuration);
        Transform.Position = _initialPosition;
        trainModel.Active = false;
        particles?.Stop();
        crossing?.Open();
    }

    float Behind(Vector3 place) => Vector3.Dot(Transform.Position - place, Transform.Forward);

    /// <summary>Somebody on the track is helped off it, by whoever stands on the first step of the engine.</summary>
    void PutAside(PlayerController player)
    {
        Vector3 way = player.Transform.Position - Transform.Position;
        float ahead = Vector3.Dot(way, Transform.Forward), side = Vector3.Dot(way, Transform.Right);
        if (MathF.Abs(side) > HalfWidth || ahead > LooksAhead || ahead < -length || MathF.Abs(way.Y) > 3) return;
        player.SetPoint(player.Transform.Position + Transform.Right * ((side < 0 ? -Aside : Aside) - side), player.Transform.Rotation);
        News.Tell("train_put_aside");
    }
}
