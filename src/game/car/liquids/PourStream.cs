namespace Kestrum;

/// <summary>The liquid on its way from a spout straight down into the opening below.</summary>
public sealed class PourStream : Component, ILateFrame
{
    /// <summary>What it runs into.</summary>
    [NotAuthored] public Transform? target;

    /// <summary>Of the full stream, in meters.</summary>
    public float width = 0.011f, longest = 0.6f;

    float strength;

    public void Show(float share)
    {
        strength = share;
        Object.Active = share > 0.02f;
    }

    public void Hide() => Show(0);

    /// <summary>After the canister has tilted: a stream never tilts along.</summary>
    public void LateFrame(float seconds)
    {
        Vector3 spout = Object.Parent!.Transform.Position;
        float length = target == null ? longest : Math.Clamp(spout.Y - target.Position.Y, 0.02f, longest);
        Transform.SetPose(spout, Quaternion.Identity);
        Transform.LocalScale = new Vector3(width * strength, length * strength, width * strength);
    }
}
