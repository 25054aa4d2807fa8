namespace Kestrum;

/// <summary>Tells everybody of cars, cameras and displays that come, go or hit something. Each thread has its own listeners, as it has its own stage.</summary>
public static class Quorv_Events
{
    [field: ThreadStatic] public static event Action<Quorv_CarController>? OnQuorvSpawned;
    [field: ThreadStatic] public static event Action<Quorv_CarController>? OnQuorvDestroyed;
    [field: ThreadStatic] public static event Action<Quorv_CarController, Contact>? OnQuorvCollision;

    /// <summary>Something gave way to a car and took this from it, in newton seconds.</summary>
    [field: ThreadStatic] public static event Action<Quorv_CarController, Vector3>? OnQuorvBraked;
    [field: ThreadStatic] public static event Action<Quorv_Camera>? OnQuorvCameraSpawned;
    [field: ThreadStatic] public static event Action<Quorv_UIManager>? OnQuorvUISpawned;
    [field: ThreadStatic] public static event Action<Quorv_UIManager>? OnQuorvUIDestroyed;
    [field: ThreadStatic] public static event Action<string>? OnQuorvUIInformer;

    public static void Event_OnQuorvSpawned(Quorv_CarController car) => OnQuorvSpawned?.Invoke(car);
    public static void Event_OnQuorvDestroyed(Quorv_CarController car) => OnQuorvDestroyed?.Invoke(car);
    public static void Event_OnQuorvCollision(Quorv_CarController car, Contact contact) => OnQuorvCollision?.Invoke(car, contact);
    public static void Event_OnQuorvBraked(Quorv_CarController car, Vector3 push) => OnQuorvBraked?.Invoke(car, push);
    public static void Event_OnQuorvCameraSpawned(Quorv_Camera camera) => OnQuorvCameraSpawned?.Invoke(camera);
    public static void Event_OnQuorvUISpawned(Quorv_UIManager display) => OnQuorvUISpawned?.Invoke(display);
    public static void Event_OnQuorvUIDestroyed(Quorv_UIManager display) => OnQuorvUIDestroyed?.Invoke(display);
    public static void Event_OnQuorvUIInformer(string text) => OnQuorvUIInformer?.Invoke(text);
}
