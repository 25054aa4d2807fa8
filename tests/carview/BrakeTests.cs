/*
 * Runs a BrakeDisc alone, at 60 frames a second, and checks when its two glows rise and when they
 * are back at exactly zero.
 */
namespace Kestrum.Tests;

public class BrakeTests
{
    [Theory]
    [InlineData(1, false)]  // an everyday stop
    [InlineData(3, true)]   // one after the other
    public void DiscsGlowWhenTheyHaveDoneTooMuch(int stops, bool glows)
    {
        var disc = new BrakeDisc();
        // Nothing cools between the stops, so the heat of three adds up. One stop is 100 / 0.5 =
        // 200 frames.
        for (int stop = 0; stop < stops; stop++)
            for (float speed = 100; speed > 0; speed -= 0.5f) // in 3.3 seconds, from 840 turns a minute
                disc.Brake(torque: 680, rpm: speed * 8.4f, speed, seconds: 1 / 60f);

        Assert.Equal(glows, disc.Glow > 0);
        for (int i = 0; i < 60 * 60; i++) disc.Brake(0, 0, 0, 1 / 60f);
        Assert.Equal(0, disc.Glow);
    }

    [Fact]
    public void ABurnoutMakesDiscsGlowForAsLongAsItTook()
    {
        var disc = new BrakeDisc();
        for (int i = 0; i < 4 * 60; i++) disc.BurnOut(spins: true, 1 / 60f);
        Assert.InRange(disc.BurnoutGlow, 1, 1.5f);
        for (int i = 0; i < 2 * 60; i++) disc.BurnOut(spins: false, 1 / 60f);
        Assert.True(disc.BurnoutGlow > 0);
        // With the 2 seconds above this makes 4.1 seconds of rest after 4 of spinning.
        for (int i = 0; i < 2.1f * 60; i++) disc.BurnOut(spins: false, 1 / 60f);
        Assert.Equal(0, disc.BurnoutGlow);
    }
}
