using System.Numerics;

namespace Kestrum.Platform;

/// <summary>How each joint of a body stands to the one above it.</summary>
sealed class Posture(int joints)
{
    public Quaternion[] Turns { get; } = new Quaternion[joints];
    public Vector3[] Places { get; } = new Vector3[joints];

    public void CopyFrom(Posture other)
    {
        other.Turns.CopyTo(Turns, 0);
        other.Places.CopyTo(Places, 0);
    }

    /// <summary>Goes a share of the way towards another one, further for some joints than for others.</summary>
    public void Approach(Posture other, float share, float[] shares)
    {
        for (int joint = 0; joint < Turns.Length; joint++)
        {
            float own = share * shares[joint];
            if (own <= 0) continue;
            Turns[joint] = Quaternion.Lerp(Turns[joint], other.Turns[joint], own);
            Places[joint] = Vector3.Lerp(Places[joint], other.Places[joint], own);
        }
    }
}
