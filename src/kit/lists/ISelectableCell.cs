namespace Kestrum;

/// <summary>A cell of which the player picks one.</summary>
public interface ISelectableCell
{
    event Action<ISelectableCell>? OnSelected;

    void SetInteractable(bool interactable);

    /// <summary>Whether picking it counts, or only shows it, such as a car that is not bought yet.</summary>
    bool IsSelectable { get; }
    string ID { get; }
    int IntID { get; }

    void Scale(float scale, float time);
    void Highlight(bool highlight);
    Transform SetChildIndex(int index);
}
