/*
 * Checks the quality a computer starts with, asked of the QualityController in the real start/game
 * template, and when QualityTrial gives up a quality that is too much.
 */
namespace Kestrum.Tests;

public sealed class QualityTests
{
    /// <summary>
    /// With a real card two cores still give High, but 6,500 megabytes hold it to Medium. For
    /// llvmpipe the cores count as well.
    /// </summary>
    [Theory]
    [InlineData(16_000, "NVIDIA GeForce RTX 3060", 2, EQuality.High)]
    [InlineData(6_500, "NVIDIA GeForce GT 710", 8, EQuality.Medium)]
    [InlineData(16_000, "llvmpipe (LLVM 15.0.6, 256 bits)", 8, EQuality.Medium)] // the processor draws
    [InlineData(16_000, "llvmpipe (LLVM 15.0.6, 256 bits)", 2, EQuality.Low)]
    [InlineData(4_000, "llvmpipe (LLVM 15.0.6, 256 bits)", 8, EQuality.Low)]
    [InlineData(16_000, "softpipe", 16, EQuality.Low)]
    public void AComputerBeginsWithWhatItCanCarry(long megabytes, string card, int cores, EQuality expected)
    {
        using var test = new TestStage(GameContent.Open());
        Assert.Equal(expected, test.Stage.Content.Template("start/game").Root.Get<QualityController>()!.GetQualityFor(megabytes, card, cores));
    }

    [Theory]
    [InlineData(false, 0.64f, 720, 60, false)] // smaller, and still fine
    [InlineData(false, 0.55f, 720, 60, true)]
    [InlineData(true, 0.5f, 1080, 60, true)]
    [InlineData(true, 0.5f, 1080, 10, false)]  // something else kept it busy
    [InlineData(false, 1, 360, 60, false)]     // a small window is no fault of the computer
    public void WhatIsTooMuchForLongIsGivenUp(bool isTooSlow, float scale, float height, int seconds, bool expected)
    {
        var trial = new QualityTrial();
        bool isLost = false;
        // Each call stands for one second. The |= still calls IsLost after a loss, and remembers a
        // loss at any point.
        for (int i = 0; i < seconds; i++) isLost |= trial.IsLost(isTooSlow, scale, height, 1);
        Assert.Equal(expected, isLost);
    }
}
