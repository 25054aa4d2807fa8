using System.Diagnostics.CodeAnalysis;

namespace Kestrum;

/// <summary>All parts that could fill one place, and the one that does.</summary>
public class PartsContainer<T> where T : CarPart
{
    public readonly Dictionary<string, T> allObjs = new(2);
    public T? current
    {
        get;
        protected set
        {
            if (field == value) return;
            field = value;
            if (value != null) OnTaken(value);
        }
    }

    /// <summary>No car is complete without a part here.</summary>
    public bool firstIsDefault;

    public bool TryGetValue(string uid, [MaybeNullWhen(false)] out T obj) => allObjs.TryGetValue(uid, out obj);

    public T Add(string id, T newInst) => allObjs[id] = newInst;

    public T AddAndSetCurrentIfNull(string id, T newInst)
    {
        allObjs.Add(id, newInst);
        current ??= newInst;
        return newInst;
    }

    /// <summary>Takes the place of the one that was there.</summary>
    public T AddCurrent(string partUId, T inst, bool turnOn)
    {
        if (current != inst)
        {
            current?.Object.Active = false;
            allObjs.Add(partUId, inst);
            current = inst;
        }
        inst.Object.Active = turnOn;
        return inst;
    }

    public void SetCurrentToNothing()
    {
        current?.Object.Active = false;
        current = null;
    }

    /// <summary>Another part fills the place from now on.</summary>
    protected virtual void OnTaken(T part) { }

    public void ShowCurrent() => current?.Object.Active = true;

    /// <summary>False, and nothing changes, for a part that does not belong here.</summary>
    public bool TrySetCurrent(string partUId, out T? newCurrent, bool activate)
    {
        newCurrent = current;
        if (current?.ID == partUId)
        {
            current.Object.Active = true;
            return true;
        }
        if (!allObjs.TryGetValue(partUId, out T? found)) return false;

        current?.Object.Active = false;
        newCurrent = current = found;
        found.Object.Active = activate;
        return true;
    }
}
