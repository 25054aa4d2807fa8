namespace Kestrum;

/// <summary>The plate in the press. It is paid for from the beginning, so it is saved from the beginning.</summary>
public sealed class NumberPlateInProgress
{
    /// <summary>Null while the press is empty.</summary>
    public CarNumberPlateData? data;

    /// <summary>In seconds.</summary>
    public float timeLeft;

    /// <summary>It is being pressed; before that the player is still writing, after that it waits for him.</summary>
    public bool isInProgress;
}
