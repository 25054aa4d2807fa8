using Kestrum;

LaunchOptions options = LaunchOptions.Read(args);
if (options.Mistake != null || options.ShowsHelp)
{
    Console.WriteLine(options.Mistake ?? LaunchOptions.Help);
    return options.Mistake == null ? 0 : 1;
}

try
{
    var content = new Content(ContentFolder.Find(), typeof(Game).Assembly);
    Drawing.Register(content);
    Interface.Register(content);
    if (options.ChecksContent) return Report.Mistakes(content.Check()) ? 1 : 0;

    using var window = Window.Open(new WindowOptions { Title = "Kestrum", Width = options.Width, Height = options.Height });
    using var stage = new Stage(content);
    return new Game(window, stage).Run(options) ? 0 : 1;
}
catch (Exception trouble) when (trouble is WindowException or ContentException)
{
    Console.WriteLine(trouble.Message);
    return 1;
}
