namespace Kestrum;

/// <summary>Plates, flashing lights, toys and door speakers: by hand onto the car, and off it again.</summary>
public sealed partial class PlayerController
{
    const float ProgressForPlate = 0.75f;

    /// <summary>True for one of them. Where it can go shows at once.</summary>
    bool GrabAccessory(Entity seen)
    {
        switch (seen)
        {
            case NumberPlateView plate:
                plate.UnInstall();
                car?.ShowNumberPlateSockets();
                break;
            case StrobeLightView strobe:
                car?.RemoveStrobeView(strobe);
                strobe.UnInstall();
                break;
            case ToyView toy:
                toy.Uninstall();
                if (toy.data is { } data) car?.carData?.UpdateToySave(data);
                car?.ShowToySockets(toy.toyPosType);
                break;
            default: return false;
        }
        PickupProp(seen, ((GenericHeldProp)seen).prop);
        return true;
    }

    void HideAccessorySockets()
    {
        car?.HideNumberPlateSockets();
        car?.HideToySockets();
    }

    /// <summary>True when what he holds is one of them, whether it went on or not.</summary>
    bool InstallAccessory()
    {
        switch (state.entHeldMain, state.entLookAt)
        {
            case (MainCarPart { Flags.IsMultiSocket: true } part, MultiSocket socket): InstallIntoMultiSocket(part, socket); return true;
            case (NumberPlateView plate, AccessorySocket socket): InstallNumberPlate(plate, socket); return true;
            case (ToyView toy, AccessorySocket socket): InstallToy(toy, socket); return true;
            case (StrobeLightView strobe, CarBase or MainCarPart { Flags.IsInstalled: true }): InstallStrobeLight(strobe); return true;
            default: return false;
        }
    }

    void InstallIntoMultiSocket(MainCarPart part, MultiSocket socket)
    {
        if (!assembler!.Speakers.TryInstallPartIntoMultiSocket(part, socket)) return;
        SetHeldPartNull();
        assembler.OnResetHeldPart(part);
        world.asmSounds?.PlayCarPartInstalled();
    }

    void InstallNumberPlate(NumberPlateView plate, AccessorySocket socket)
    {
        if (assembler!.Container.progress.Value < ProgressForPlate) Say("msg_assemble_car");
        else if (car!.State.engineRunning) Say("msg_cant_assemble_car_running");
        else if (socket.numberPlate != null) Say("msg_socket_occupied");
        else
        {
            plate.data!.positionData.Reset();
            plate.prop.LetGo();
            plate.Install(socket, socket.positionType == ENumberPlatePosition.Rear);
            car.carData!.SavePlateData(plate.data);
            Placed();
        }
    }

    void InstallToy(ToyView toy, AccessorySocket socket)
    {
        if (car!.carData!.progress < Toys.MinProgressToAdd)
        {
            Say("msg_assemble_car", 1);
            return;
        }
        toy.prop.LetGo();
        toy.Install(socket);
        // On a dashboard it stands where he points.
        if (socket.toySocketType == EToySocket.Dashboard) toy.PlaceAt(state.LastObjectRaycastHit.Point);
        car.carData.UpdateToySave(toy.data!);
        Placed();
    }

    /// <summary>Anywhere on the car, where he points.</summary>
    void InstallStrobeLight(StrobeLightView strobe)
    {
        if (car!.State.engineRunning) Say("msg_cant_assemble_car_running", 1);
        else if (!assembler!.Strobes.PossibleToInstallMoreStrobeLights()) Say("msg_max_strobes");
        else
        {
            MainCarPart? carrier = state.entLookAt as MainCarPart;
            strobe.prop.LetGo();
            strobe.Install(null, initPosition: false);
            strobe.Stick(carrier?.Object ?? car.visibleRoot, carrier?.ID ?? "", state.LastObjectRaycastHit);
            car.AddStrobeView(strobe);
            Placed();
        }
    }

    void Placed()
    {
        SetHoldNothing();
        world.asmSounds?.PlayCarPartInstalled();
    }
}
