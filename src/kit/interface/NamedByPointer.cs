namespace Kestrum;

/// <summary>Says what a picture stands for while somebody points at it.</summary>
public sealed class NamedByPointer : Component, IPointerHover
{
    /// <summary>The key of its text.</summary>
    [MainField] public string text = "";

    SceneObject? tag;

    void IPointerHover.PointerHovers(Pointer pointer, bool isOver)
    {
        if (isOver && tag == null)
        {
            tag = Stage.Content.Template("ui/name_tag").Spawn(Object);
            tag.GetInTree<LocalizedTextPrinter>(includeInactive: true)!.TranslatePrintNow(text);
        }
        tag?.Active = isOver;
    }

    protected override void OnDisabled() => tag?.Active = false;
}
