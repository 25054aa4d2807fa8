namespace Kestrum;

/// <summary>Where a vinyl sticks, or what it is instead of a picture.</summary>
public enum DecalType { OnBody, OnGlass, Text, Equalizer }

/// <summary>How a vinyl moves.</summary>
public enum DecalAnimationType { None, Heartbeat, FadePulse, Rotation, Flex, DecalGlow = 10 }

/// <summary>One vinyl in its place. On a window, positions and sizes are those of the picture on the glass.</summary>
public sealed class DecalSave
{
    /// <summary>Its middle, seen from the car.</summary>
    public SVector3 lastRayCastPosition;

    /// <summary>Its middle on the picture that the body wears, in pixels of the record from the middle of that.</summary>
    public SVector3 position;

    /// <summary>Which way it faces, seen from the car.</summary>
    public SVector3 rotation;
    public SColor color;
    public float angle, sizeX, sizeY, sizeZ;
    public int decalPointIndex;
    public DecalType type;

    /// <summary>Of the picture; a text vinyl has its words here.</summary>
    public string? imageId;
    public readonly List<DecalAnimationSave> animationsApplied = new(2);

    /// <summary>Later ones lie on top.</summary>
    public int hierarchyIndex;
    public bool flipped, animationsUnlocked, hasGlow, glowUnlocked;
    public float glowSize01, glowStrength01;
    public SColor glowColor;
    public bool animatingRotation, animatingScale, animatingColor;

    [Newtonsoft.Json.JsonIgnore] public string? UserText { get => imageId; set => imageId = value; }
    [Newtonsoft.Json.JsonIgnore] public int FontSize { get => (int)sizeZ; set => sizeZ = value; }

    /// <summary>Without its animations.</summary>
    public void Copy(DecalSave other)
    {
        (lastRayCastPosition, position, rotation, angle) = (other.lastRayCastPosition, other.position, other.rotation, other.angle);
        (sizeX, sizeY, sizeZ, decalPointIndex, type) = (other.sizeX, other.sizeY, other.sizeZ, other.decalPointIndex, other.type);
        (imageId, color, hierarchyIndex, flipped) = (other.imageId, other.color, other.hierarchyIndex, other.flipped);
        (hasGlow, glowSize01, glowStrength01, glowColor) = (other.hasGlow, other.glowSize01, other.glowStrength01, other.glowColor);
        animationsUnlocked = other.animationsUnlocked;
        animationsApplied.Clear();
    }
}

public sealed class DecalAnimationSave
{
    public DecalAnimationType type;
    public bool active;
}
