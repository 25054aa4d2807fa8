namespace Kestrum;

/// <summary>The car models. The name of each is also the name of its scene; saves keep the number.</summary>
public enum ECarID
{
    None = -1,
    Car0, Car1, Car2, Turnip, Car4, Parson, Car6, Car7, Magpie, Car9,
    Clerk, Car11, Bailiff, Car13, Car14, Car15, Car16, Nettle, Car18, Car19,
    FirstRaceTutorCar, Car21, Car22, Car23, Pip, Car25, Car26, Car27, Jackdaw, Car29,
    Car30, Car31, Car32, Car33, Car34, Car35, Car36, Shrike, Car38, Car39,
    Car40, Car41, Car42, Car43, Car44, Car45, Car46, Car47, Car48, Car49,
    ClerkOrder, PipOrder, TurnipOrder, ParsonOrder, Car54, Car55,

    /// <summary>Driven by the computer.</summary>
    AI_CAR_ID = 1000,
}
