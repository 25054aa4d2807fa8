namespace Kestrum;

/// <summary>Tells at every step of the physics whether two things are near each other, or far apart, until somebody ends that or one of them is gone.</summary>
public sealed class DistanceMonitor : Component, IPhysicsStep
{
    readonly List<Subscription> _subscriptions = [];

    sealed record Subscription(Transform t1, Transform t2, float threshold, Action<bool> callback, bool checkIfInside)
    {
        public bool IsOf(Transform a, Transform b) => (t1 == a && t2 == b) || (t1 == b && t2 == a);
    }

    [ThreadStatic] static DistanceMonitor? _instance;

    /// <summary>One for the whole game, made for whoever asks first.</summary>
    public static DistanceMonitor Instance
    {
        get
        {
            if (_instance.IsAlive() && _instance.Stage == Stage.Current) return _instance;
            var lasting = new SceneObject("distances");
            Stage.Current.Scenes.Keep(lasting);
            return _instance = lasting.Add<DistanceMonitor>();
        }
    }

    /// <summary>It is told true while they are nearer than that, or, if not <paramref name="ifInside"/>, farther.</summary>
    public void Subscribe(Transform? t1, Transform? t2, float threshold, Action<bool>? callback, bool ifInside)
    {
        if (t1 == null || t2 == null || callback == null) Clog.LogYellow("[DistanceMonitor] Subscribe called with null argument; ignoring.");
        else if (!IsSubscribed(t1, t2)) _subscriptions.Add(new Subscription(t1, t2, threshold, callback, ifInside));
    }

    public void Unsubscribe(Transform t1, Transform t2)
    {
        for (int i = _subscriptions.Count - 1; i >= 0; i--)
        {
            if (!_subscriptions[i].IsOf(t1, t2)) continue;
            Clog.Log($"[DistanceMonitor] Stopped monitoring distance between \"{t1.Object.Name}\" and \"{t2.Object.Name}\".");
            _subscriptions.RemoveAt(i);
        }
    }

    public bool IsSubscribed(Transform a, Transform b) => _subscriptions.Exists(watched => watched.IsOf(a, b));

    public void PhysicsStep(float seconds)
    {
        // Whoever is told may end his own watch, or begin another.
        for (int i = 0; i < _subscriptions.Count; i++)
        {
            Subscription watched = _subscriptions[i];
            if (!watched.t1.IsAlive() || !watched.t2.IsAlive() || watched.threshold == 0)
            {
                _subscriptions.RemoveAt(i--);
                continue;
            }
            float distance = Vector3.Distance(watched.t1.Position, watched.t2.Position);
            watched.callback(watched.checkIfInside ? distance < watched.threshold : distance > watched.threshold);
            if (i < _subscriptions.Count && _subscriptions[i] != watched) i--;
        }
    }
}
