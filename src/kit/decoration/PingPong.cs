namespace Kestrum;

static class PingPong
{
    /// <summary>Up to 1 and back to 0, again and again; each way takes 1.</summary>
    public static float At(double time) => 1 - MathF.Abs((float)(time % 2) - 1);
}
