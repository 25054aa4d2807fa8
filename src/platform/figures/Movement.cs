using System.Numerics;

namespace Kestrum.Platform;

/// <summary>A movement of a body: how each joint stands to the one above it, from moment to moment.</summary>
sealed class Movement(string name, float length, Track<Quaternion>[] turns, Track<Vector3>[] places)
{
    public string Name => name;

    /// <summary>In seconds; a single pose has none.</summary>
    public float Length => length;
    public bool Loops { get; init; }

    /// <summary>In m/s, at which the feet stand still on the ground; 0 for what does not walk.</summary>
    public float GroundSpeed { get; init; }

    /// <summary>What the maker of the movement noted, such as "hit", and after how many seconds.</summary>
    public IReadOnlyList<(string Name, float Seconds)> Moments { get; init; } = [];

    /// <summary>Mixes its pose at a share of its length into another one.</summary>
    public void MixInto(Posture pose, float progress, float share)
    {
        float seconds = progress * length;
        for (int joint = 0; joint < turns.Length; joint++)
        {
            (int before, int after, float between) = turns[joint].At(seconds);
            Quaternion turn = before == after ? turns[joint].Values[before] : Quaternion.Lerp(turns[joint].Values[before], turns[joint].Values[after], between);
            pose.Turns[joint] = share >= 1 ? turn : Quaternion.Lerp(pose.Turns[joint], turn, share);

            (before, after, between) = places[joint].At(seconds);
            Vector3 place = before == after ? places[joint].Values[before] : Vector3.Lerp(places[joint].Values[before], places[joint].Values[after], between);
            pose.Places[joint] = Vector3.Lerp(pose.Places[joint], place, share);
        }
    }
}

/// <summary>Values at moments, in seconds.</summary>
readonly record struct Track<T>(float[] Moments, T[] Values)
{
    public static Track<T> Of(T always) => new([0], [always]);

    /// <summary>The two values that the moment lies between, and how far it is on its way.</summary>
    public (int Before, int After, float Between) At(float seconds)
    {
        if (Moments.Length == 1 || seconds <= Moments[0]) return (0, 0, 0);
        if (seconds >= Moments[^1]) return (Moments.Length - 1, Moments.Length - 1, 0);
        int after = Array.BinarySearch(Moments, seconds);
        if (after < 0) after = ~after;
        return (after - 1, after, (seconds - Moments[after - 1]) / (Moments[after] - Moments[after - 1]));
    }
}
