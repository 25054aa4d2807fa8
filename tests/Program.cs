namespace Kestrum.Tests;

/// <summary>
/// What else can be asked of the tests: <c>dotnet run --project tests -c Release -- --ways-back Keyboard</c> tells which screens cannot
/// be left with mouse and keys; Gamepad and Touch are the other devices.
/// </summary>
static class Program
{
    static void Main(string[] args)
    {
        if (args is [InterruptedSaveTests.SaveForEver, var path, var last]) InterruptedSaveTests.Save(path, last);
        if (args is ["--ways-back", var device]) WaysBack.Try(Enum.Parse<Kestrum.Platform.InputDevice>(device));
    }
}
