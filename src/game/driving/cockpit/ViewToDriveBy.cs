namespace Kestrum;

/// <summary>Some views only show the car. As soon as its driver does something at the wheel he has the one back that he drove by.</summary>
public sealed class ViewToDriveBy
{
    const float Settles = 1.5f; // seconds at the wheel
    const float Felt = 0.15f; // share of a pedal or of the wheel

    float drivenFor;
    bool isGas, isBrake, isSteering;

    public bool FromOutside { get; private set; }
    public Quorv_Camera.CameraMode View { get; private set; }

    public static bool OnlyShows(Quorv_Camera.CameraMode view) => view is Quorv_Camera.CameraMode.FIXED or Quorv_Camera.CameraMode.CINEMATIC;

    public void Take(bool fromOutside, Quorv_Camera.CameraMode view) => (FromOutside, View) = (fromOutside, OnlyShows(view) ? Quorv_Camera.CameraMode.TPS : view);

    /// <summary>Each frame. Who keeps his foot down while he changes views has not touched anything.</summary>
    public bool IsWantedBack(Quorv_Inputs hands, bool fromOutside, Quorv_Camera.CameraMode view, float seconds)
    {
        bool gas = hands.throttleInput > Felt, brake = hands.brakeInput > Felt, steering = MathF.Abs(hands.steerInput) > Felt;
        bool touches = gas && !isGas || brake && !isBrake || steering && !isSteering;
        (isGas, isBrake, isSteering) = (gas, brake, steering);
        if (fromOutside && OnlyShows(view))
        {
            drivenFor = 0;
            return touches;
        }
        if ((fromOutside, view) == (FromOutside, View)) drivenFor = 0;
        else if (gas || brake || steering) drivenFor += seconds;
        if (drivenFor > Settles) Take(fromOutside, view);
        return false;
    }
}
