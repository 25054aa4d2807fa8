namespace Kestrum;

/// <summary>Something that was either set up in the scene or made while playing: only the latter may be destroyed.</summary>
public sealed class PIHandle<T> where T : Component
{
    /// <summary>It belongs to the scene.</summary>
    public bool isTemplateObject;
    public T? Obj;

    public void ReleaseAndDestroy()
    {
        if (!Obj.IsAlive()) return;
        Obj.Object.Active = false;
        if (!isTemplateObject) Obj.Object.Destroy();
    }
}
