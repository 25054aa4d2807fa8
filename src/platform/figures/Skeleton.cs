using System.Numerics;

namespace Kestrum.Platform;

/// <summary>The joints of a body and the movements it knows. Models that have some bring it along; an <see cref="Animator"/> moves it.</summary>
public sealed class Skeleton : Component
{
    [Authored] List<Transform> joints = [];
    [Authored] Movements movements = new();

    // How far each joint stands from where those have it whose movements these are: shoulders are broad, necks short.
    [Authored] List<Vector3> build = [];

    public IReadOnlyList<Transform> Joints => joints;

    /// <summary>The names of all movements.</summary>
    public IEnumerable<string> Movements => movements.Names;

    internal static Skeleton Of(List<Transform> joints, Movements movements) => new() { joints = joints, movements = movements, build = [.. joints.Select(_ => Vector3.Zero)] };

    internal Movement? Find(string movement) => movements.Find(movement);

    /// <summary>Moves like another body from now on, which needs the same joints.</summary>
    internal void Learn(Template from)
    {
        Skeleton teacher = from.Root.Get<Skeleton>()!;
        if (!joints.Select(joint => joint.Object.Name).SequenceEqual(teacher.joints.Select(joint => joint.Object.Name)))
            throw new ContentException($"'{Object.Name}' has other joints than '{teacher.Object.Name}', so it cannot move like it; make both anew");
        build = [.. joints.Zip(teacher.joints, (own, other) => own.LocalPosition - other.LocalPosition)];
        movements = teacher.movements;
        movements.From = from;
    }

    internal void Show(Posture pose)
    {
        for (int joint = 0; joint < joints.Count; joint++) joints[joint].SetLocalPose(pose.Places[joint] + build[joint], pose.Turns[joint]);
    }
}

/// <summary>An asset, so that all copies of a model share it.</summary>
sealed class Movements(Dictionary<string, Movement> byName) : Asset
{
    public Movements() : this([]) { }

    public IEnumerable<string> Names => byName.Keys;

    /// <summary>Stays as long as anybody moves like this: it would be read again for the next one.</summary>
    internal Template? From { get; set; }

    public Movement? Find(string name) => byName.GetValueOrDefault(name);
}
