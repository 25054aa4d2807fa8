namespace Kestrum;

/// <summary>Plates, lights and toys without a way to the shelf, or a wait at the press.</summary>
[Cheats("Trinkets", "car-toy")]
sealed class TrinketCheats(GameWorld world)
{
    PlayerController Player => world.player is { assembler: not null } player ? player : throw new DemoFailure("nobody with a car is here");

    public void GiveToy(EToyType toy = EToyType.Dice) => Give(Player.assembler!.Toys.SpawnToy(toy, Player.Transform.Position, Quaternion.Identity));
    public void GiveLight(EStrobeType light = EStrobeType.Strobe2) => Give(Player.assembler!.Strobes.SpawnStrobe(light, Player.Transform.Position, Quaternion.Identity));
    public void GivePlate(ENumberPlateType plate = ENumberPlateType.EU) => Give(Player.assembler!.Plates.SpawnAnyNumberPlate(plate, Player.Transform.Position, Quaternion.Identity));

    /// <summary>To where it belongs in the car, at once.</summary>
    public void HangToy(EToyType toy = EToyType.Dice)
    {
        ToyView made = Player.assembler!.Toys.SpawnToy(toy, Player.Transform.Position, Quaternion.Identity) ?? throw new DemoFailure("there is no such thing");
        made.Install(Player.car!.Accessories.toySocketList.Find(socket => socket.toySocketType == made.toyPosType) ?? throw new DemoFailure("it has no place in this car"));
        Player.car.carData!.UpdateToySave(made.data!);
    }

    /// <summary>Without driving at two hundred.</summary>
    public void ShowSpoiler() => (Player.car?.spoiler ?? throw new DemoFailure("this car has none that moves")).AnimateSpoiler();

    /// <summary>The press is done in a moment.</summary>
    public void FinishPlate()
    {
        NumberPlateInProgress job = world.Data.gpd.numberPlateInProgress;
        if (!job.isInProgress) throw new DemoFailure("no plate is being pressed");
        job.timeLeft = 0;
    }

    void Give(GenericHeldProp? thing) => Player.Hands.PutIntoHand(thing ?? throw new DemoFailure("there is no such thing"));
}
