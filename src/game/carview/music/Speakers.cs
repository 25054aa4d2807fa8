/*
 * Puts speakers into door sockets, takes them out and brings saved ones back. The data entry of a
 * speaker moves between two lists: the car's multisocketParts while it is installed, the world's
 * loose speakers once it is taken out, with its installed flag set to match. Restore builds the
 * parts anew from saved entries through SpawnMultiSocketPart. In and FindIn ignore the lists and
 * look at what hangs in the sockets of the car in view.
 */
namespace Kestrum;

/// <summary>Speakers for doors: one more for every socket that takes any of them.</summary>
public sealed class Speakers(CarAssembler car)
{
    const string Folder = "accessories/speakers/";

    CarAssemblingContainer Container => car.Container;
    List<MultisocketPartData> Loose => car.world.Data.gpd.looseSpeakers;

    /// <summary>Without a uid it gets a new one.</summary>
    public static MusicCarPart? SpawnMultiSocketPart(string typeId, string? uid)
    {
        if (Accessory.Spawn<MusicCarPart>($"{Folder}{typeId}", default, Quaternion.Identity) is not { } part) return null;
        // This becomes the part's ID, which Restore compares with the saved uid to tell whether a
        // speaker is already in its socket.
        string id = string.IsNullOrEmpty(uid) ? Guid.NewGuid().ToString() : uid;
        (part.nameId, part.PlaceID, part.entityUID, part.ID) = (typeId, typeId, id, id);
        part.Init();
        GripMaker.Find(part);
        part.SetUninstalledState();
        return part;
    }

    /// <summary>Into one of the sockets that take any such part.</summary>
    public bool TryInstallPartIntoMultiSocket(MainCarPart part, MultiSocket socket)
    {
        if (!part.Flags.IsMultiSocket) return false;
        if (part.GetMultisocketData() is not { } data)
        {
            Clog.LogError("pdata is null");
            return false;
        }
        // A custom position holds for one socket only: back in the same one it is kept, in another
        // it starts from the default. This must be asked before socketUid is overwritten.
        if (data.socketUid != socket.entityUID) data.customPosition.SetDefault();
        (data.socketUid, data.installed) = (socket.entityUID, true);
        (socket.carPart as DoorCarPart)?.SetOpenAngle(!car.CarView!.Stereo.closeDoorsForDynamics);

        part.heldPart.SetNewSocketAndReparent(socket.Transform);
        part.heldPart.normalScale = data.customPosition.scale;
        part.SetInstalledState(animate: false);
        MiscUtils.SafeAdd(Container.partsData.multisocketParts, data);
        Loose.Remove(data);
        return true;
    }

    /// <summary>
    /// Returns false and changes nothing when the part is not installed. The entry keeps its
    /// socketUid, by which a later install recognizes the same socket.
    /// </summary>
    public bool TryUninstallMultisocketPart(MainCarPart carPart)
    {
        if (!carPart.Flags.IsInstalled)
        {
            Clog.LogRed("NOT INSTALLED");
            return false;
        }
        if (carPart.GetMultisocketData() is { } data)
        {
            data.installed = false;
            Container.partsData.multisocketParts.Remove(data);
            MiscUtils.SafeAdd(Loose, data);
        }
        carPart.SetUninstalledState();
        // Listeners are told last, when the flag and both lists already agree.
        Container.RaisePartRemoved(carPart.PlaceID);
        Container.RaiseStateUpdated();
        return true;
    }

    /// <summary>They hang on a door, but are no places of the car.</summary>
    internal IEnumerable<string> In(string placeId)
    {
        if (car.CarView is not { } view) yield break;
        foreach (MultiSocket socket in view.Stereo.multiSockets)
            if (socket.carPart?.PlaceID == placeId && socket.Object.GetInTree<MusicCarPart>(includeInactive: true) is { Flags.IsInstalled: true } speaker)
                yield return speaker.PlaceID;
    }

    /// <summary>The first of them, many times a second.</summary>
    internal string? FindIn(string placeId)
    {
        // The test is the same as in In, and the two must change together. A plain loop spares the
        // iterator object that a call of In creates.
        if (car.CarView is { } view)
            foreach (MultiSocket socket in view.Stereo.multiSockets)
                if (socket.carPart?.PlaceID == placeId && socket.Object.GetInTree<MusicCarPart>(includeInactive: true) is { Flags.IsInstalled: true } speaker)
                    return speaker.PlaceID;
        return null;
    }

    /// <summary>Those that are there already stay.</summary>
    internal void Restore(CarPartsStates states)
    {
        // This shortens the list of the states passed in, and the dropped entries do not go to the
        // loose ones.
        states.multisocketParts.RemoveAll(data => !data.installed);
        foreach (MultisocketPartData data in states.multisocketParts)
        {
            // An entry whose socket this car lacks is passed over, but stays in the list.
            if (car.CarView!.Stereo.multiSockets.Find(socket => socket.entityUID == data.socketUid) is not { } socket) continue;
            if (socket.Object.GetInTree<MusicCarPart>(includeInactive: true)?.ID == data.uid) continue;
            if (SpawnMultiSocketPart(data.placeId!, data.uid) is not { } part)
            {
                Clog.LogError($"Failed to spawn multisocket part: {data.placeId}");
                continue;
            }
            // The entry is listed already, so the part is hung up here directly:
            // TryInstallPartIntoMultiSocket would also set the door's angle.
            part.SetMultisocketData(data);
            part.heldPart.SetNewSocketAndReparent(socket.Transform);
            part.SetInstalledState(animate: false);
            part.heldPart.ApplyLocalOffset(data.customPosition);
        }
    }
}
