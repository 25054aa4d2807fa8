namespace Kestrum.Tests;

static class Program
{
    static void Main(string[] args)
    {
        if (args is [InterruptedSaveTests.SaveForEver, var path, var last]) InterruptedSaveTests.Save(path, last);
    }
}
