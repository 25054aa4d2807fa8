using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// What else can be asked of the tests, with <c>dotnet run --project tests -c Release -- </c> before it:
/// <c>--damaged-saves 10000</c> starts the game in so many damaged save folders (a folder
/// named behind it is copied first), <c>--interrupted-purchases 1000</c> ends it so often while it buys, and
/// <c>--server-attack 10</c> tells what one caller can do to the server in so many seconds.
/// <c>--ways-back Keyboard</c> tells which screens cannot be left with mouse and keys; Gamepad and Touch are the other devices.
/// <c>--texts all</c> reads every screen at 1024 x 600 in all languages and tells which texts are cut, shrunk or lie on others;
/// names such as <c>German,Urdu</c> choose some, <c>--touch</c> behind them shows the screens for fingers, and <c>--pictures DIR</c> at the end keeps pictures of all, with a frame around what does not fit.
/// </summary>
static class Program
{
    static void Main(string[] args)
    {
        switch (args)
        {
            case ["--interrupted-purchases", var times]: InterruptedPurchases.Print(int.Parse(times)); break;
            case [InterruptedPurchases.Buyer, var path]: InterruptedPurchases.BuyForEver(path); break;
            case ["--damaged-saves", var count, .. var saves]: DamagedStarts.Print(int.Parse(count), saves.FirstOrDefault()); break;
            case [DamagedStarts.Lane, var first, var step, var end, .. var saves]: DamagedStarts.Run(int.Parse(first), int.Parse(step), int.Parse(end), saves.FirstOrDefault()); break;
            case ["--ways-back", var device]: WaysBack.Try(Enum.Parse<InputDevice>(device)); break;
            case ["--texts", var names, .. var rest]:
                WaysBack.Read(names == "all" ? Enum.GetValues<ELanguage>() : names.Split(',').Select(Enum.Parse<ELanguage>),
                    rest is ["--touch", ..] ? InputDevice.Touch : InputDevice.Keyboard, rest is [.., "--pictures", var folder] ? new ScreenAlbum(folder) : null);
                break;
            case ["--server-attack", var seconds]: ServerAttack.Print(int.Parse(seconds)); break;
        }
    }
}
