/*
 * Passes a press of the cell's button on as OnSelected, with the cell itself as argument. The
 * callback is added in OnEnabled and removed in OnDisabled, so a disabled cell reports nothing.
 * Disabling also takes back highlight and scale, so the cell comes back plain.
 */
namespace Kestrum;

/// <summary>A cell with a button. What the chosen one looks like is told by the looks below it.</summary>
[Needs<MyButton>]
public class SelectableCell : BasicUICell, ISelectableCell
{
    /// <summary>Shown only while it is highlighted.</summary>
    [Authored] List<SceneObject> highlights = [];

    MyButton? button;

    public event Action<ISelectableCell>? OnSelected;

    /// <summary>
    /// Looked up on first use and then kept, so callers need not wait for OnEnabled.
    /// </summary>
    public MyButton btn => button ??= Object.Get<MyButton>()!;

    [NotAuthored] public bool IsSelectable { get; set; } = true;

    public void SetInteractable(bool interactable) => btn.SetInteractable(interactable, visually: true);

    public void Scale(float scale, float time)
    {
        Stage.Tweens.Kill(Object);
        Transform.ScaleTo(new Vector3(scale), time).OnRealTime();
    }

    public virtual void Highlight(bool highlight)
    {
        btn.SetChosen(highlight);
        foreach (SceneObject shown in highlights) shown.Active = highlight;
    }

    public Transform SetChildIndex(int index)
    {
        Object.SiblingIndex = index;
        return Transform;
    }

    public void ClearSelectEventListeners() => OnSelected = null;

    protected override void OnEnabled() => btn.AddMainCallback(Select);

    protected override void OnDisabled()
    {
        // Comes before the scale is reset, because a tween still running would go on changing it.
        Stage.Tweens.Kill(Object);
        Highlight(false);
        Transform.LocalScale = Vector3.One;
        btn.RemoveMainCallback(Select);
    }

    void Select() => OnSelected?.Invoke(this);
}
