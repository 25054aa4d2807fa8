using System.Numerics;
using System.Text.Json.Nodes;
using Gltf = SharpGLTF.Schema2;

namespace Kestrum.Platform;

/// <summary>Reads the joints and movements of a model file.</summary>
static class ModelSkeleton
{
    static readonly HashSet<string> plainNotes = ["loop", "speed", "beats", "pull"];

    /// <summary>Null for models that have none.</summary>
    public static Skeleton? Read(Gltf.ModelRoot model, IReadOnlyDictionary<int, SceneObject> objects)
    {
        if (model.LogicalSkins is not [var skin, ..]) return null;
        Gltf.Node[] joints = [.. skin.Joints];
        var movements = new Movements(model.LogicalAnimations.ToDictionary(animation => animation.Name, animation => Read(animation, joints)));
        return Skeleton.Of([.. joints.Select(joint => objects[joint.LogicalIndex].Transform)], movements);
    }

    static Movement Read(Gltf.Animation animation, Gltf.Node[] joints)
    {
        Track<Quaternion>[] turns = [.. joints.Select(joint => Track<Quaternion>.Of(LeftHanded.Rotation(joint.LocalTransform.GetDecomposed().Rotation)))];
        Track<Vector3>[] places = [.. joints.Select(joint => Track<Vector3>.Of(LeftHanded.Point(joint.LocalTransform.Translation)))];
        foreach (Gltf.AnimationChannel channel in animation.Channels)
        {
            int joint = Array.FindIndex(joints, joint => joint.LogicalIndex == channel.TargetNode.LogicalIndex);
            if (joint < 0) continue;
            if (channel.GetRotationSampler() is { } turning) turns[joint] = TrackOf(turning.GetLinearKeys(), LeftHanded.Rotation);
            if (channel.GetTranslationSampler() is { } moving) places[joint] = TrackOf(moving.GetLinearKeys(), LeftHanded.Point);
        }

        JsonObject notes = animation.Extras as JsonObject ?? [];
        return new Movement(animation.Name, animation.Duration, turns, places)
        {
            Loops = (bool?)notes["loop"] ?? false,
            GroundSpeed = (float?)notes["speed"] ?? 0,
            Moments = [.. notes.Where(note => !plainNotes.Contains(note.Key)).Select(note => (note.Key, (float)note.Value!))],
        };
    }

    static Track<T> TrackOf<T>(IEnumerable<(float Seconds, T Value)> keys, Func<T, T> turnRound)
    {
        (float Seconds, T Value)[] all = [.. keys];
        return new Track<T>([.. all.Select(key => key.Seconds)], [.. all.Select(key => turnRound(key.Value))]);
    }
}
