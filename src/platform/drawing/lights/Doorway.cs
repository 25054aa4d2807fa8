using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// On the door of a room: it begins shut, and when it stands anywhere else, one sees through where it was. What lies on
/// the other side of the walls is then only drawn as far as it shows there, and not at all while the door is shut.
/// </summary>
public sealed class Doorway : Component
{
    // In metres; less lets no light through.
    const float Ajar = 0.01f;

    [MainField] public ReflectionProbe Room = null!;

    /// <summary>Of a window, which nothing shuts. A door is as large as it looks.</summary>
    public Vector3 Size;

    Vector3 shutAt;
    Quaternion shutTurn;
    Bounds opening;

    public bool IsShut => Size == Vector3.Zero && Vector3.Distance(Transform.LocalPosition, shutAt) < Ajar && MathF.Abs(Quaternion.Dot(Transform.LocalRotation, shutTurn)) > 0.99999f;

    /// <summary>In the world.</summary>
    internal Bounds Opening => opening;

    protected override void OnCreated()
    {
        (shutAt, shutTurn) = (Transform.LocalPosition, Transform.LocalRotation);
        Bounds own = Size != Vector3.Zero ? new Bounds(-Size / 2, Size / 2) : Object.Get<MeshView>()?.Mesh?.Bounds ?? default;
        opening = own.Placed(Transform.ToWorld);
    }

    protected override void OnEnabled() => Room.Doorways.Add(this);
    protected override void OnDisabled() => Room.Doorways.Remove(this);
}
