namespace Kestrum;

public static class FreePlace
{
    extension(Rect rect)
    {
        /// <summary>Where an animation may put it: its position, or where a row or column arranges it, how far it is beside its place there.</summary>
        public Vector2 Place
        {
            get => rect.IsArrangedByParent ? rect.Shift : rect.Position;
            set
            {
                if (rect.IsArrangedByParent) rect.Shift = value;
                else rect.Position = value;
            }
        }

        bool IsArrangedByParent => rect.AnchorMin == rect.AnchorMax && rect.Object.Parent?.Get<LayoutGroup>() is { Enabled: true };
    }
}
