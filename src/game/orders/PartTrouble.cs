namespace Kestrum;

/// <summary>What one sees and hears of a kind of part that has had enough, before anybody says which one it is.</summary>
[Authored]
public sealed class PartTrouble
{
    /// <summary>So the places begin that it is for.</summary>
    public string[] places = [];

    /// <summary>What has a hinge no longer stays shut: how far it stands open, and how much further it swings.</summary>
    public float ajar, swings;

    /// <summary>In degrees, about the end that still holds.</summary>
    public Vector3 hangs;

    /// <summary>A tire without air: so many meters, and so many degrees.</summary>
    public float sinks, leans;

    /// <summary>It is a lamp with a loose contact.</summary>
    public bool flickers;

    /// <summary>What comes out of it.</summary>
    public Template? smoke;

    /// <summary>From one rattle to the next, in seconds.</summary>
    public float rattlesEvery = 3;
    public SoundID? sound;
    public float volume = 0.5f;
}
