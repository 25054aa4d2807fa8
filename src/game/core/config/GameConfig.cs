namespace Kestrum;

/// <summary>What concerns the whole game. Each subject has numbers of its own, such as <see cref="WalkingConfig"/>.</summary>
public sealed class GameConfig : Config
{
    public const int MaxEnergyPoints = 10;
    public const float ExpToGainLevel = 1000;
    public const ECarID ID_Tutor_Car_Assemble = ECarID.Clerk;

    public bool alwaysSkipRaceTutorial, alwaysSkipAssemblingTutorial;
    public int strobeLightsLimitPerCar;
}
