/*
 * Spawns toys either loose with a new record, or from the car's saved records straight into the
 * sockets of their type.
 */
namespace Kestrum;

/// <summary>Toys on the dashboard and below the mirror.</summary>
public sealed partial class CarAssembler
{
    const string Toys = "accessories/toys/";

    public static ToyView? SpawnToyTemplate(EToyType type, Vector3 pos, Quaternion rotation) => Spawn<ToyView>($"{Toys}{type}", pos, rotation);

    public ToyView? SpawnToy(EToyType type, Vector3 worldPos, Quaternion worldRot)
    {
        if (SpawnToyTemplate(type, worldPos, worldRot) is not { } toy) return null;
        toy.Init(new CarToyData { type = type, socket = toy.toyPosType });
        toy.Drop();
        return toy;
    }

    void InitToys()
    {
        // Loops over a copy, since UpdateToySave takes records out of this list and adds them
        // again. A return below ends only the toy at hand.
        foreach (CarToyData data in Container.carData.installedToys.ToArray())
            Try(() =>
            {
                // A record that already has its toy in the socket is skipped, so running this
                // twice makes no twins.
                if (CarView!.toySocketList.Find(socket => socket.toySocketType == data.socket) is not { } socket || socket.toys.Exists(toy => toy.data == data)) return;
                if (SpawnToyTemplate(data.type, socket.Transform.Position, socket.Transform.Rotation) is not { } toy) return;
                toy.Init(data);
                toy.Install(socket);
                if (data.hasBeenColored) toy.meshPainter?.ApplyColor(data.color);
            });
    }
}
