namespace Kestrum;

/// <summary>The toys for inside a car; the name is also that of the template.</summary>
public enum EToyType
{
    None, Bear, Clown, Dice, Gloves, Heart, KeyCap, Knife, Kestrum, Piston, Plate, Wrench, Skull, Fir, Orange, Lemon, Lime,
    Poppy, Airplane, Helicopter, Bottle, Wheel, KestrumPanel, Equalizer, GasBottle, Smiley, Duck, Racer, Car, Kimono, Dog,
    Coffee, Mask, Glasses, Aviators,
}

/// <summary>Where in a car a toy can be.</summary>
public enum EToySocket { None, Mirror, Dashboard, Airvent, PassengerSeat, Airvent2, Airvent3, Airvent4 }
