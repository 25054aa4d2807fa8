/*
 * Edits the attachments of the builder's shape, one at a time. Init must run before Show, since it
 * supplies the builder and the ids. Each control changes the data and then calls the given
 * callback; the owner answers with Show, which settles the selected thing and fills the sliders.
 */
namespace Kestrum;

/// <summary>What stands on the chosen face, one thing after the other: where, how large, and which way it looks.</summary>
public sealed class MBTransformsUI : Component
{
    [Authored] Stepper kinds = null!;
    [Authored] MyButton add = null!, next = null!, delete = null!;
    [Authored] Slider sliderPosX = null!, sliderPosY = null!, sliderPosZ = null!, sliderRotY = null!, sliderScale = null!;
    [Authored] SceneObject edited = null!;

    CustomMeshBuilder builder = null!;
    string[] ids = [];
    int face;
    /// <summary>
    /// Null when the face has nothing on it. The sliders rely on it being set, which holds while
    /// the edited rows are visible.
    /// </summary>
    MBAttachmentData? thing;

    List<MBAttachmentData> Things => builder.currentData.attachments;

    public void Init(CustomMeshBuilder builder, Action changed)
    {
        this.builder = builder;
        ids = [.. Stage.Content.Asset<ShapeChoices>(ShapeChoices.File).attachments.Keys];
        // The new thing is selected as it is added, so Show keeps it.
        add.AddMainCallback(() => Do(() => Things.Add(thing = new MBAttachmentData { id = ids[kinds.Value], faceIndex = face })));
        delete.AddMainCallback(() => Do(() => Things.Remove(thing!)));
        // The list is doubled so that the search can run past its end. With A and C on this face,
        // B on another and C selected, it skips to C, passes it and finds A. A thing alone on its
        // face finds itself.
        next.AddMainCallback(() => Do(() => thing = Things.Concat(Things).SkipWhile(other => other != thing).Skip(1).First(other => other.faceIndex == face)));
        Bind(sliderPosX, value => thing!.localPosition.X = value);
        Bind(sliderPosY, value => thing!.localPosition.Y = value);
        Bind(sliderPosZ, value => thing!.localPosition.Z = value);
        Bind(sliderRotY, value => thing!.turn = value);
        Bind(sliderScale, value => thing!.size = value);

        void Bind(Slider slider, Action<float> set) => slider.Changed.Add(value => Do(() => set(value)));

        void Do(Action change)
        {
            change();
            changed();
        }
    }

    public void Show(int chosenFace)
    {
        face = chosenFace;
        // Looks for another when the face has changed, or when the thing was deleted or belongs to
        // data that has been replaced.
        if (thing == null || thing.faceIndex != face || !Things.Contains(thing)) thing = Things.Find(other => other.faceIndex == face);
        kinds.Options = [.. ids.Select(static id => RLM.Translate($"shape_{id}"))];
        edited.Active = thing != null && face >= 0;
        if (!edited.Active) return;
        // Positions count from the middle, so a face 2 wide allows -1 to 1. The limits are set
        // before the values that have to fit them.
        Vector2 reach = builder.FrameOf(face).Size / 2;
        (sliderPosX.Min, sliderPosX.Max, sliderPosY.Min, sliderPosY.Max) = (-reach.X, reach.X, -reach.Y, reach.Y);
        sliderPosX.SetQuietly(thing!.localPosition.X);
        sliderPosY.SetQuietly(thing.localPosition.Y);
        sliderPosZ.SetQuietly(thing.localPosition.Z);
        sliderRotY.SetQuietly(thing.turn);
        sliderScale.SetQuietly(thing.size);
    }
}
