namespace Kestrum;

/// <summary>A socket that other parts push aside, such as a wheel under wide fenders.</summary>
public sealed class MovableSocket : Socket
{
    public CarPartLocalPositionData defaultPosition = new();

    public void SetDefault() => SetPosition(defaultPosition);

    public void SetPosition(CarPartLocalPositionData data)
    {
        Object.Active = !data.hide;
        if (data.hide) return;
        Transform.LocalPosition = data.localPosition;
        if (data.rotation) Transform.LocalAngles = data.localEulers;
    }
}

/// <summary>Where something is while certain parts are on the car.</summary>
[Authored]
public sealed class CarPartLocalPositionData
{
    public string id = "";
    public Vector3 localPosition;

    /// <summary>The angles count, too.</summary>
    public bool rotation;
    public Vector3 localEulers;

    /// <summary>It is not to be seen at all.</summary>
    public bool hide;
}
