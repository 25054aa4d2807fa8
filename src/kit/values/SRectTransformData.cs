using Newtonsoft.Json;

namespace Kestrum;

/// <summary>The saved place of something on a canvas that the player moves, such as a letter on a number plate.</summary>
public sealed class SRectTransformData
{
    public SVector3 position, localScale, eulerAngles;

    /// <summary>What it moves; its owner says so after loading.</summary>
    [JsonIgnore] public Rect? Target;

    public void SyncRect()
    {
        if (!Target.IsAlive()) return;
        Target.Transform.LocalScale = localScale;
        Target.Position = new Vector2(position.x, position.y);
        Target.Transform.Rotation = GetRotation();
    }

    public void Scale(Vector3 scale)
    {
        localScale = scale;
        Target?.Transform.LocalScale = scale;
    }

    public void SetRotation(Quaternion rotation)
    {
        eulerAngles = Angles.Of(rotation);
        Target?.Transform.Rotation = rotation;
    }

    public Quaternion GetRotation() => Angles.ToRotation(eulerAngles);
}
