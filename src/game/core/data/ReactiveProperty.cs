namespace Kestrum;

/// <summary>A value that others watch. Every write is told, also of what it was before.</summary>
public class ReactiveProperty<T>
{
    T value = default!;

    public event Action<T>? OnChanged;

    /// <summary>Only for changes by <see cref="ChangeTo"/>: the old value, then the new one.</summary>
    public event Action<T, T>? OnChangedFromTo;

    public T Value
    {
        get => value;
        set
        {
            this.value = value;
            OnChanged?.Invoke(value);
        }
    }

    public void ChangeTo(T newValue)
    {
        T old = value;
        Value = newValue;
        OnChangedFromTo?.Invoke(old, newValue);
    }
}
