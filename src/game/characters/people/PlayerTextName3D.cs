namespace Kestrum;

/// <summary>Over the head of whoever the player looks at floats his name, so the middle of the screen is free for his face.</summary>
public sealed class PlayerTextName3D : Component, ILateFrame
{
    const float OverHead = 0.5f, OverFeet = 2.05f, Border = 0.93f;

    /// <summary>Of the screen's height, for one pixel of the name.</summary>
    const float Smallest = 1 / 1080f, Largest = 1.4f * Smallest;

    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly WorldData records = null!;
    [Authored] Label text = null!;
    [Authored] SceneObject plate = null!;

    NpcController? named;
    Transform? head;
    (string Id, int Language) shown;

    /// <summary>Who stands so near that there is no room over him has his name in the middle, like a thing.</summary>
    public bool IsShown => plate.Active;

    /// <summary>Before the middle of the screen asks.</summary>
    public override int FrameOrder => 1040;

    public void SetName(string playerName)
    {
        if (shown == (playerName, RLM.LanguageIndex)) return;
        shown = (playerName, RLM.LanguageIndex);
        text.Text = RLM.TranslateName(playerName);
    }

    public void LateFrame(float seconds)
    {
        NpcController? seen = FindSeen();
        if (seen != null)
        {
            Follow(seen);
            KeepLegible();
        }
        bool hasRoom = seen != null && Stage.Drawing.Camera?.ToScreen(Transform.Position) is { Z: > 0 } at && at.Y < Border * Stage.Drawing.ScreenSize.Y;
        if (plate.Active != hasRoom) plate.Active = hasRoom;
    }

    NpcController? FindSeen() =>
        world is { player: { } player } && player.IsAlive() && !WorldState.IsDialogue && !records.gpd.disableLookAtName
            && player.state.entLookAt is NpcController seen && seen.IsAlive() ? seen : null;

    void Follow(NpcController person)
    {
        if (person != named) head = (named = person).Object.FindBelow("head")?.Transform;
        SetName(person.ShownName);
        Transform.Position = head.IsAlive() ? head.Position + OverHead * Vector3.UnitY : person.Transform.Position + OverFeet * Vector3.UnitY;
    }

    /// <summary>From a few steps on it shrinks no further, and near by it grows no further; always upwards, away from the hat.</summary>
    void KeepLegible()
    {
        if (Stage.Drawing.Camera is not { } camera || plate.Get<Canvas>() is not { } canvas) return;
        Vector3 foot = camera.ToScreen(Transform.Position), top = camera.ToScreen(Transform.Position + Vector3.UnitY);
        if (foot.Z <= 0) return;
        float perPixel = Stage.Drawing.ScreenSize.Y * canvas.PixelsPerMetre / MathF.Max(top.Y - foot.Y, 1), scale = Math.Clamp(1, Smallest * perPixel, Largest * perPixel);
        plate.Transform.LocalScale = new Vector3(scale);
        Transform.Position += (scale - 1) * canvas.Rect.Size.Y / 2 / canvas.PixelsPerMetre * Vector3.UnitY;
    }
}
