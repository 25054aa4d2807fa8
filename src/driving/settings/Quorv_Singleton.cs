namespace Kestrum;

/// <summary>A component of which a scene has one. It is made when nobody has put one there.</summary>
public abstract class Quorv_Singleton<T> : Component where T : Quorv_Singleton<T>, new()
{
    [ThreadStatic] static T? m_Instance;

    public static T Instance
    {
        get
        {
            if (m_Instance.IsAlive() && m_Instance.Stage == Stage.Current) return m_Instance;
            List<T> found = [];
            Stage.Current.Scenes.FindAll(found);
            return m_Instance = found.Count > 0 ? found[0] : Stage.Current.Scenes.Active.Add(typeof(T).Name).Add<T>();
        }
    }
}
