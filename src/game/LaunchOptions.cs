/*
 * Turns the command line into one immutable record, and rewrites the arguments for runs that need
 * a garage of their own. Read walks the arguments, settles the switches without a value itself and
 * hands every other name with its value to With, which answers with a changed copy or null. Null
 * ends the reading, and WhatIsWrong words the mistake with the help text. InAGarageOfItsOwn and
 * Elsewhere return argument lists instead of options, and may leave a new temporary folder behind
 * with each call.
 */
using System.Globalization;

namespace Kestrum;

/// <summary>What the command line asks for.</summary>
public sealed record LaunchOptions
{
    /// <summary>
    /// WhatIsWrong searches this text for a line that begins with the switch and a space. A switch
    /// that takes a value needs such a line, or a bad value for it is reported as an unknown
    /// switch.
    /// </summary>
    public const string Help = """
        play                         the game
          --scene NAME               begins in this scene
          --race 0/2/1               this race of the career at once: chapter, level and race, from 0
          --autodrive                with --race: the player's car drives itself, and the end is told
          --demo NAME                plays demos/NAME.txt as a person would, in a garage of its own, and tells how it went
          --draw-every 8             draws one frame of eight, for who only wants to know how a demo goes or what all else costs
          --shots DIR                where a demo leaves its pictures
          --shot FILE.png            saves the last picture and ends
          --frames 600               ends after so many frames
          --assemble 10              builds this car without a window, part by part, and tells how it goes
          --races 2,5                tells how close the races of these hosts end, without a window; all hosts without numbers
          --check-content            reads all content and lists what is wrong
          --pack-models              makes newly built models small and quick to load
          --sound FILE.wav           saves what one would hear
          --measure                  prints what a frame costs, as JSON
          --reloads 100              with --measure: loads the scene so often and tells what stays in memory
          --data DIR                 a save folder of its own
          --online http://ADDRESS    accounts on this server, or in this folder
          --size 1280x720            of the window
          --quality 1                1 to 3; the game chooses by itself without it
          --cheats                   puts a menu with cheats over every scene; F1 opens it
          --touch                    controls for fingers; the mouse is one
          --after-line 12            lets a demo begin behind this line
          --help                     this text
        """;

    /// <summary>
    /// Has to be a constant, since With matches it as a pattern. The help text spells the same
    /// switch out and must change along with it.
    /// </summary>
    public const string AfterLineSwitch = "--after-line";

    /// <summary>
    /// While this is null, Game.Run takes the scene from the "begin in" line of a demo; if it stays
    /// null and no race is named, the game starts at "boot". A text like "0/2/1" counts as a race
    /// here too, but Race goes first.
    /// </summary>
    public string? Scene { get; init; }
    public string? Demo { get; init; }

    /// <summary>Chapter, level and race.</summary>
    public int[]? Race { get; init; }
    /// <summary>
    /// When several are asked for, Game.Run lets Demo go first, then Measures, then this.
    /// </summary>
    public bool DrivesItself { get; init; }
    public int AfterLine { get; init; }
    /// <summary>
    /// The game divides the frame number by this and draws when nothing is left over, so it must
    /// never be 0; With lets only numbers from 1 on through.
    /// </summary>
    public int DrawEvery { get; init; } = 1;
    public string Shots { get; init; } = "out";
    public string? Shot { get; init; }
    public string? Sound { get; init; }
    /// <summary>
    /// At 0 the window runs on until it is closed, unless Shot is set: then one frame is run for
    /// the picture.
    /// </summary>
    public int Frames { get; init; }
    public ECarID Assembles { get; init; } = ECarID.None;
    public int Reloads { get; init; }

    /// <summary>Whose races are driven to tell how close they are, from 1 on; all when none is named.</summary>
    public int[]? Hosts { get; init; }
    public bool ChecksContent { get; init; }
    public bool PacksModels { get; init; }
    public bool Measures { get; init; }
    public bool ShowsHelp { get; init; }
    public bool IsTouched { get; init; }
    public bool HasCheats { get; init; }
    public string? Data { get; init; }
    public string? Online { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>
    /// Counts from 1, while EQuality counts from 0; the game subtracts the one.
    /// </summary>
    public int? Quality { get; init; }

    /// <summary>Nobody wants to see, measure or show anything special.</summary>
    public bool OnlyPlays => this with { Data = null, Online = null, Quality = null, IsTouched = false, HasCheats = false } == new LaunchOptions();

    /// <summary>What was wrong with the command line; null when all is well.</summary>
    public string? Mistake { get; init; }

    /// <summary>
    /// Stops at the first mistake. A switch given twice keeps its last value, since each step
    /// overwrites the copy before it.
    /// </summary>
    public static LaunchOptions Read(string[] args)
    {
        var options = new LaunchOptions();
        for (int i = 0; i < args.Length; i++)
        {
            string name = args[i];
            switch (name)
            {
                case "--check-content": options = options with { ChecksContent = true }; continue;
                case "--pack-models": options = options with { PacksModels = true }; continue;
                case "--measure": options = options with { Measures = true }; continue;
                case "--autodrive": options = options with { DrivesItself = true }; continue;
                case "--cheats": options = options with { HasCheats = true }; continue;
                case "--touch": options = options with { IsTouched = true }; continue;
                case "--races":
                    // The numbers are optional: "--races 2,5" gives [2, 5], while "--races
                    // --cheats" gives an empty list, which stands for all hosts and differs from
                    // null, which means not asked.
                    options = options with { Hosts = i + 1 < args.Length ? ReadHosts(args[i + 1]) ?? [] : [] };
                    // Steps over the next argument only if it was read as hosts. Otherwise it is
                    // read as a switch, so "--races 9" ends with the news that there is no switch
                    // '9'.
                    if (options.Hosts is [_, ..]) i++;
                    continue;
                case "--help": options = options with { ShowsHelp = true }; continue;
            }
            // At the end of the line the value becomes empty, which With refuses for every name;
            // so a forgotten value is told as a mistake.
            string value = i + 1 < args.Length ? args[++i] : "";
            if (With(options, name, value) is not { } changed) return options with { Mistake = WhatIsWrong(name, value) };
            options = changed;
        }
        return options;
    }

    /// <summary>Nobody sits before it.</summary>
    public bool PlaysItself => Demo != null || DrivesItself || Measures;

    /// <summary>Somebody named the very folder that the player's saves lie in, perhaps by another way.</summary>
    public bool IsInOwnGarage => Data != null && WayTo(Data) == WayTo(SaveFolder.OfGame("Kestrum").Path);

    /// <summary>With accounts of its own, too: those of the player may lie on a server.</summary>
    public string[] InAGarageOfItsOwn(string[] args)
    {
        // Creates the folder at once when none was named, so a second call would give another
        // garage.
        string data = Data ?? Directory.CreateTempSubdirectory("kestrum-demo-").FullName;
        return [.. args, .. Data == null ? ["--data", data] : Array.Empty<string>(), .. Online == null ? ["--online", CloudSaveSystem.AccountsBeside(Path.GetFullPath(data))] : Array.Empty<string>()];
    }

    /// <summary>The same on another computer: nothing is saved there yet, but the accounts are in reach.</summary>
    public string[] Elsewhere(string[] args)
    {
        string data = Data ?? SaveFolder.OfGame("Kestrum").Path;
        // Drops both switches and the argument behind each: "--demo x --data d --online o" leaves
        // "--demo x". New values for both are then put at the end.
        string[] others = [.. args.Index().Where(argument => argument.Item is not ("--data" or "--online") && (argument.Index == 0 || args[argument.Index - 1] is not ("--data" or "--online"))).Select(static argument => argument.Item)];
        // The data folder is new, but the accounts stay where they were: at the named place, or
        // beside the old data.
        return [.. others, "--data", Directory.CreateTempSubdirectory("kestrum-elsewhere-").FullName, "--online", Online ?? CloudSaveSystem.AccountsBeside(data)];
    }

    static string WayTo(string folder)
    {
        // Makes "saves", "./saves" and "saves/" the same text, so that they can be compared.
        string path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        // Follows the folder to its final target if it is itself a link. A folder that is not
        // there yet keeps its plain path.
        return Directory.Exists(path) ? Directory.ResolveLinkTarget(path, returnFinalTarget: true)?.FullName ?? path : path;
    }

    static LaunchOptions? With(LaunchOptions options, string name, string value) => name switch
    {
        _ when value == "" => null,
        "--scene" => options with { Scene = value },
        "--race" when ReadRace(value) is { } race => options with { Race = race },
        "--demo" => options with { Demo = value },
        "--shots" => options with { Shots = value },
        "--shot" => options with { Shot = value },
        "--sound" => options with { Sound = value },
        "--data" => options with { Data = value },
        // Without its beginning an address looks like a folder.
        "--online" when !(value.Split(':') is [_, var port] && ReadWhole(port) > 0) => options with { Online = value },
        "--frames" when ReadWhole(value) is > 0 and var frames => options with { Frames = frames },
        "--reloads" when ReadWhole(value) is > 0 and var reloads => options with { Reloads = reloads },
        "--draw-every" when ReadWhole(value) is > 0 and var every => options with { DrawEvery = every },
        AfterLineSwitch when ReadWhole(value) is > 0 and var line => options with { AfterLine = line },
        "--assemble" when Enum.TryParse(value, ignoreCase: true, out ECarID car) && Enum.IsDefined(car) && car >= 0 => options with { Assembles = car },
        "--quality" when ReadWhole(value) is >= 1 and <= 3 and var tier => options with { Quality = tier },
        "--size" when value.Split('x') is [var width, var height] && ReadWhole(width) is >= 320 and var w && ReadWhole(height) is >= 200 and var h =>
            options with { Width = w, Height = h },
        _ => null,
    };

    /// <summary>Null when it is no race. Demos begin in one the way they begin in a scene.</summary>
    public static int[]? ReadRace(string? text)
    {
        // Null gives no numbers and "main_menu" gives [-1]; neither is a race. "0/2/1" gives [0,
        // 2, 1], whose zeros are valid because counting starts there.
        int[] numbers = [.. text?.Split('/').Select(ReadWhole) ?? []];
        return numbers.Length == 3 && numbers.All(static number => number >= 0) ? numbers : null;
    }

    static int[]? ReadHosts(string text)
    {
        // One number out of range, or one that is not a number, spoils the whole list: "2,9" gives
        // null. A list that is returned has at least one number.
        int[] numbers = [.. text.Split(',').Select(ReadWhole)];
        return numbers.All(static number => number is >= 1 and <= 8) ? numbers : null;
    }

    /// <summary>
    /// Takes digits only: a sign, a space, an empty text or a number too large for an int gives -1,
    /// which every caller's range shuts out.
    /// </summary>
    static int ReadWhole(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : -1;

    static string WhatIsWrong(string name, string value)
    {
        // The space behind the name keeps "--shot" from finding the line of "--shots".
        string? line = Help.Split('\n').FirstOrDefault(line => line.TrimStart().StartsWith($"{name} ", StringComparison.Ordinal));
        return line == null ? $"there is no switch '{name}'; --help lists them" : $"'{name} {value}' cannot be understood; write it like this: {line.Trim()}";
    }
}
