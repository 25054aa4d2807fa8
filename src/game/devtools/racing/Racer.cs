namespace Kestrum;

/// <summary>Somebody who plays: how he drives, and how well he shifts.</summary>
/// <param name="Shifts">Share of gears that he changes in the right moment; the others come late.</param>
public sealed record Racer(string Name, DriverHabits Habits, float Shifts)
{
    /// <summary>When he runs into something, and how long he stands there, in seconds.</summary>
    public IReadOnlyList<(float At, float For)> Crashes { get; init; } = [];

    /// <summary>How far into the red the late ones come.</summary>
    public float Lateness { get; init; } = 0.3f;

    public static readonly Racer
        Novice = new("novice", new() { daring = 0.75f, braking = 0.55f, mistakes = 2 }, 0),
        Learner = new("learner", new() { daring = 0.85f, braking = 0.7f, mistakes = 0 }, 0.5f),
        Good = new("good", new() { daring = 1, braking = 0.9f, distance = 0.5f, patience = 1, mistakes = 0, defends = true }, 1);
}
