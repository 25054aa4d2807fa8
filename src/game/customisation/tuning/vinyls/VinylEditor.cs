namespace Kestrum;

/// <summary>
/// How vinyls were laid out before one could drag them over the car: flat on the picture that the body wears, step by step.
/// Only the cheats still lead here.
/// </summary>
public sealed class VinylEditor(CarVinylSave save)
{
    public const int MaxAmount = 40;
    static readonly Vector3 leftSide = new(-137, 656, 0);
    const float RotateStep = 1, ScaleStep = 0.1f, MinScale = 0.1f, MaxScale = 10;

    public VinylData? CurrentEdited { get; private set; }

    Dictionary<double, VinylData> All => save.vinyls ??= [];

    /// <summary>In the middle of the left side. False when the car is full.</summary>
    public bool TryAdd(VinylType type, string content)
    {
        if (All.Count >= MaxAmount) return false;
        double id = All.Count == 0 ? 1 : All.Keys.Max() + 1;
        CurrentEdited = All[id] = new VinylData
        {
            Id = id, type = type, color = Color.White, hierarchyIndex = All.Count,
            textData = type == VinylType.Text ? new TextVinylDto { Text = content, FontSize = 50 } : null,
            imageData = type == VinylType.Image ? new ImageVinylDto { metaId = content } : null,
            transformData = new SRectTransformData { position = leftSide, localScale = type == VinylType.Text ? Vector3.One : new Vector3(0.5f) },
        };
        return true;
    }

    /// <summary>Takes up the next one.</summary>
    public void Next()
    {
        VinylData[] inOrder = [.. All.Values.OrderBy(static one => one.hierarchyIndex)];
        if (inOrder.Length > 0) CurrentEdited = inOrder[(Array.IndexOf(inOrder, CurrentEdited) + 1) % inOrder.Length];
    }

    /// <summary>In pixels of the picture, to the right and down.</summary>
    public void OnMove(Vector2 way) => Change(static (place, way) => place.position = (Vector3)place.position + new Vector3(way, 0), way);

    public void OnRotate(int steps) => Change(static (place, steps) => place.eulerAngles = new Vector3(0, 0, (((Vector3)place.eulerAngles).Z + steps * RotateStep + 360) % 360), steps);
    public void Spin90() => OnRotate(-90);
    public void OnScale(int steps) => Change(static (place, steps) => place.localScale = Vector3.Clamp((Vector3)place.localScale + new Vector3(ScaleStep * steps), new Vector3(MinScale), new Vector3(MaxScale)), steps);

    public void FlipLeftRight() => CurrentEdited?.isFlipped ^= true;
    public void LayerUp() => SetLayer(int.MaxValue);
    public void LayerDown() => SetLayer(int.MinValue);

    public void Remove()
    {
        if (CurrentEdited is not { } gone) return;
        All.Remove(gone.Id);
        CurrentEdited = null;
    }

    void Change<T>(Action<SRectTransformData, T> change, T by)
    {
        if (CurrentEdited is { } vinyl) change(vinyl.transformData, by);
    }

    void SetLayer(int index)
    {
        if (CurrentEdited is not { } vinyl) return;
        vinyl.hierarchyIndex = index;
        foreach ((int place, VinylData one) in All.Values.OrderBy(static one => one.hierarchyIndex).ToArray().Index()) one.hierarchyIndex = place;
    }
}
