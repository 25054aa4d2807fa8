/*
 * Spawns toys for one car: new ones drop loose with fresh data, saved ones return to a socket of
 * their saved type. Restore can run again, since it passes over entries whose toy already sits in
 * the socket.
 */
namespace Kestrum;

/// <summary>Toys on the dashboard and below the mirror.</summary>
public sealed class Toys(CarAssembler car)
{
    const string Folder = "accessories/toys/";

    /// <summary>How much of a car must be there before toys can be added.</summary>
    public const float MinProgressToAdd = 0.9f;

    public static ToyView? SpawnToyTemplate(EToyType type, Vector3 pos, Quaternion rotation) => Accessory.Spawn<ToyView>($"{Folder}{type}", pos, rotation);

    public ToyView? SpawnToy(EToyType type, Vector3 worldPos, Quaternion worldRot)
    {
        if (SpawnToyTemplate(type, worldPos, worldRot) is not { } toy) return null;
        toy.Init(new CarToyData { type = type, socket = toy.toyPosType });
        toy.Drop();
        return toy;
    }

    internal void Restore()
    {
        foreach (CarToyData data in car.Container.carData.installedToys.ToArray())
            CarAssembler.Try(() =>
            {
                if (car.CarView!.Accessories.toySocketList.Find(socket => socket.toySocketType == data.socket) is not { } socket || socket.toys.Exists(toy => toy.data == data)) return;
                if (SpawnToyTemplate(data.type, socket.Transform.Position, socket.Transform.Rotation) is not { } toy) return;
                // Init must come before Install, which reads the data for the saved position;
                // without data the toy would stay at the socket's origin.
                toy.Init(data);
                toy.Install(socket);
            });
    }
}
