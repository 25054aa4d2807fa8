/*
 * Gathers the car's sockets for plates, toys and strobes, and shows those that are free for what
 * is to be placed. Each show needs its hide afterwards, which turns off outline and collider but
 * leaves the socket object active. Strobe views pass through to strobeLight, which must be set
 * before.
 */
namespace Kestrum;

/// <summary>The places for what the player sticks onto his car. They show while he holds something that goes there.</summary>
public sealed class AccessorySockets(CarView car)
{
    public AccessorySocket? frontNumberPlateSocket, rearNumberPlateSocket, strobeLightSocket;
    public List<AccessorySocket> toySocketList = [];
    public StrobeLightController strobeLight = null!;

    public AccessorySocket? GetNumberPlateSocket(bool rear) => rear ? rearNumberPlateSocket : frontNumberPlateSocket;

    public void ShowNumberPlateSockets()
    {
        if (frontNumberPlateSocket is { numberPlate: null } front) front.Show();
        if (rearNumberPlateSocket is { numberPlate: null } rear) rear.Show();
    }

    public void HideNumberPlateSockets()
    {
        frontNumberPlateSocket?.HideOutline();
        rearNumberPlateSocket?.HideOutline();
    }

    /// <summary>A toy for an air vent fits any of them.</summary>
    public void ShowToySockets(EToySocket posType)
    {
        // Asked for Airvent, a socket of type Airvent3 shows too; asked for Airvent3, only that
        // type does. One that already holds a toy is skipped unless it is a dashboard.
        foreach (AccessorySocket socket in toySocketList)
            if ((socket.toySocketType == posType || posType == EToySocket.Airvent && IsAirvent(socket.toySocketType)) && socket.CanPlaceMore())
                socket.Show();
    }

    public void HideToySockets()
    {
        foreach (AccessorySocket socket in toySocketList) socket.HideOutline();
    }

    public void AddStrobeView(StrobeLightView view)
    {
        strobeLight.AddStrobeView(view);
        // A view without data still goes to the controller, but nothing is saved for it.
        if (view.data is { } data) car.carData?.SaveStrobeData(data);
    }

    /// <summary>
    /// Does not touch what AddStrobeView saved in carData.
    /// </summary>
    public void RemoveStrobeView(StrobeLightView view) => strobeLight.RemoveStrobeView(view);

    static bool IsAirvent(EToySocket type) => type is EToySocket.Airvent or EToySocket.Airvent2 or EToySocket.Airvent3 or EToySocket.Airvent4;
}
