namespace Kestrum;

/// <summary>A value that others watch. Every write is told, also one of the same value.</summary>
public class ReactiveProperty<T>
{
    T _value = default!;

    public virtual event Action<T>? OnChanged;
    public virtual event Action<T, T>? OnChangedFromTo;

    public T Value
    {
        get => _value;
        set
        {
            _value = value;
            OnChanged?.Invoke(value);
        }
    }

    /// <summary>Tells the old value as well.</summary>
    public virtual void ChangeTo(T newValue)
    {
        T old = _value;
        Value = newValue;
        OnChangedFromTo?.Invoke(old, newValue);
    }
}
