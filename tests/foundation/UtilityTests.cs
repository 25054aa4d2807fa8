/*
 * Checks small helpers with fixed inputs: shortened money, clamped angles, mapped ranges,
 * rotations along a direction and the JSON form of saved colours.
 */
using System.Globalization;
using System.Numerics;
using Newtonsoft.Json;

namespace Kestrum.Tests;

public class UtilityTests
{
    [Theory]
    [InlineData(999.999, "1000")] // rounded only after it was found to be below a thousand
    [InlineData(1500, "1.5K")]
    [InlineData(2_000_000, "2M")]
    [InlineData(1_234_567_890, "1.23B")]
    [InlineData(-5000, "-5000")]
    public void MoneyIsShortened(double amount, string expected)
    {
        // The current culture decides the decimal sign in plain number formatting, so it is fixed
        // before 1.5K is compared.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        Assert.Equal(expected, MiscUtils.ShortenMoney(amount));
    }

    /// <summary>
    /// One turn at most is added or taken off before clamping: -400 + 360 = -40, and 800 - 360 =
    /// 440, not 80.
    /// </summary>
    [Theory]
    [InlineData(-400, -90, 90, -40)]
    [InlineData(800, 0, 1000, 440)]
    [InlineData(100, -90, 90, 90)]
    public void AnglesAreKeptBetweenTwo(float angle, float min, float max, float expected) =>
        Assert.Equal(expected, MiscUtils.ClampAngle(angle, min, max));

    [Theory]
    [InlineData(15, 5)]  // half-way through a range that runs backwards
    [InlineData(30, 0)]
    [InlineData(-3, 10)]
    public void ARangeIsMappedToAnother(float input, float expected) =>
        Assert.Equal(expected, new LimitedValue(10, 20, 10, 0).GetValue(input));

    [Theory]
    [InlineData(0, 0, 5, 0)]
    [InlineData(1, 0, 0, 90)]
    [InlineData(0, 3, 0, 0)]
    public void LookingAlongADirectionIsUpright(float x, float y, float z, float yaw)
    {
        Vector3 way = new(x, y, z);
        Quaternion turn = way.LookRotation();

        Assert.Equal(0, Vector3.Distance(Vector3.Normalize(way), Vector3.Transform(Vector3.UnitZ, turn)), 4);
        // Straight up has no yaw to compare; that case checks just that the forward axis points
        // along the direction.
        if (y == 0) Assert.Equal(yaw, Kestrum.Platform.Angles.Of(turn).Y, 3);
    }

    [Fact]
    public void SavedValuesKeepTheirForm() =>
        Assert.Equal("""{"color":{"r":1.0,"g":0.5,"b":0.0,"a":1.0},"uv":{"x":0.0,"y":0.0}}""", JsonConvert.SerializeObject(new ColorSaveData(new SColor(1, 0.5f, 0, 1))));
}
