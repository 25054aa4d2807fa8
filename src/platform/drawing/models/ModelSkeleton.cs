/*
 * Builds a skeleton from a model's skin, with its movements by name. For each movement there is
 * one track of turns and one of places per joint, both in the order of the skin's joints, which is
 * also the order of the transforms given to the skeleton. Values pass through LeftHanded on the
 * way.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace Kestrum.Platform;

/// <summary>Reads the joints and movements of a model file.</summary>
static class ModelSkeleton
{
    static readonly HashSet<string> plainNotes = ["loop", "speed", "beats", "pull"];

    /// <summary>Null for models that have none.</summary>
    public static Skeleton? Read(GltfModel model, IReadOnlyDictionary<GltfNode, SceneObject> objects)
    {
        if (model.Skin is not { } skin) return null;
        var movements = new Movements(model.Movements.ToDictionary(movement => movement.Name, movement => Read(movement, skin.Joints)));
        return Skeleton.Of([.. skin.Joints.Select(joint => objects[joint].Transform)], movements);
    }

    static Movement Read(GltfMovement written, GltfNode[] joints)
    {
        // Each joint starts with a track of its resting pose, which remains where the movement has
        // no track for it.
        Track<Quaternion>[] turns = [.. joints.Select(joint => Track<Quaternion>.Of(LeftHanded.Rotation(joint.Rotation)))];
        Track<Vector3>[] places = [.. joints.Select(joint => Track<Vector3>.Of(LeftHanded.Point(joint.Position)))];
        float length = 0;
        foreach (GltfTrack track in written.Tracks)
        {
            float[] moments = ModelNumbers.All<float>(track.Moments);
            // Taken before joints are looked up, so tracks of other nodes count too: ends at 1.2
            // and 2 give 2. A track needs at least one moment, the latest last.
            length = MathF.Max(length, moments[^1]);
            int joint = Array.IndexOf(joints, track.Joint);
            if (joint < 0) continue;
            if (track.Turns) turns[joint] = new Track<Quaternion>(moments, Array.ConvertAll(ModelNumbers.All<Quaternion>(track.Values), LeftHanded.Rotation));
            else places[joint] = new Track<Vector3>(moments, Array.ConvertAll(ModelNumbers.All<Vector3>(track.Values), LeftHanded.Point));
        }

        // Notes outside plainNotes become moments and must be numbers, or the cast throws.
        JsonObject notes = written.Notes ?? [];
        return new Movement(written.Name, length, turns, places)
        {
            Loops = (bool?)notes["loop"] ?? false,
            GroundSpeed = (float?)notes["speed"] ?? 0,
            Moments = [.. notes.Where(note => !plainNotes.Contains(note.Key)).Select(note => (note.Key, (float)note.Value!))],
        };
    }
}
