/*
 * Builds a small content folder around one layout, opens it on a TestStage and spawns the screen,
 * so that a test can press, type and measure by object name. The constructor writes all files
 * before the content is opened, and fails when the content check finds a mistake. Click, Keys and
 * Rewrite run a frame themselves; after Press, Move or Release the test has to call Run.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A canvas of 1920 × 1080 with what one test writes on it, and hands to use it.</summary>
sealed class TestScreen : IDisposable
{
    /// <summary>
    /// Found from the path of this source file, so the source tree must be there when the tests
    /// run.
    /// </summary>
    static readonly string GameContent = Path.Combine(Path.GetDirectoryName(ThisFile())!, "../../content");

    readonly ContentFolder folder;
    readonly TestStage test;

    /// <summary>The text is the inside of an object: what a layout file holds beside its canvas.</summary>
    public TestScreen(string layout, params (string Path, string Text)[] files)
    {
        folder = new ContentFolder([("screen.jsonc", Whole(layout)), .. files]);
        foreach (string font in Directory.GetFiles(Path.Combine(GameContent, "ui/fonts"), "fira-sans-400*.ttf")) folder.Copy(font, Path.GetFileName(font));
        folder.Write("text.jsonc", """{ "Font": ["fira-sans-400", "fira-sans-400-cyrillic"] }""");
        // Labels get a font and sizes from here, so a layout need not name them.
        folder.Write("defaults.jsonc", """{ "Label": { "font": "text", "size": 20, "lineHeight": 30 } }""");

        Content content = folder.Open();
        Interface.Register(content);
        // A mistake in the layout of a test shows up here and not as a puzzling measurement later.
        Assert.Empty(content.Check());
        test = new TestStage(content);
        Root = content.Template("screen").Spawn();
        Run();
    }

    public SceneObject Root { get; }
    public Stage Stage => test.Stage;
    public Interface Interface => Stage.Interface;
    public List<string> Log => test.Log;

    /// <summary>
    /// An unknown name throws and says which one it was, instead of handing out null.
    /// </summary>
    public SceneObject this[string name] => Find(Root, name) ?? throw new ArgumentException($"no '{name}' on this screen");
    public T Get<T>(string name) where T : class => this[name].Get<T>()!;

    /// <summary>As if an author had saved the file with another text.</summary>
    public void Rewrite(string layout)
    {
        // Root is not set again: it stays the object that the constructor spawned.
        folder.Write("screen.jsonc", Whole(layout));
        Stage.Content.Reload("screen");
        Run();
    }

    public void Run(int frames = 1) => test.Run(frames, 1f / 60);

    /// <summary>Left, bottom, width and height, as whole pixels.</summary>
    public string AreaOf(string name)
    {
        Area area = Get<Rect>(name).OnScreen;
        // An area from (10, 20) to (110, 50) gives "10 20 100 30": the last two numbers are a
        // size, not a corner.
        return $"{area.Min.X:0} {area.Min.Y:0} {area.Size.X:0} {area.Size.Y:0}";
    }

    public void Press(float x, float y) => Interface.Pointers.Press(Pointers.LeftButton, new Vector2(x, y));
    public void Move(float x, float y) => Interface.Pointers.Move(Pointers.LeftButton, new Vector2(x, y));
    public void Release(float x, float y) => Interface.Pointers.Release(Pointers.LeftButton, new Vector2(x, y));

    public void Click(string name)
    {
        // The press goes to a point and not to the object, so whatever covers its centre is in the
        // way, as for a real pointer.
        Vector2 point = Get<Rect>(name).OnScreen.Center;
        Press(point.X, point.Y);
        Release(point.X, point.Y);
        Run();
    }

    public void Keys(params ReadOnlySpan<InterfaceKey> keys)
    {
        // No frame passes between the keys; all are pressed before the one Run.
        foreach (InterfaceKey key in keys) Interface.Focus.Press(key);
        Run();
    }

    public void Dispose()
    {
        // The stage goes first, because its content was opened from the folder.
        test.Dispose();
        folder.Dispose();
    }

    static string Whole(string layout) => $$"""{ "Canvas": {}, {{layout}} }""";

    /// <summary>
    /// Looks depth first and stops at the first match, so of two objects with one name the earlier
    /// is found.
    /// </summary>
    static SceneObject? Find(SceneObject at, string name) =>
        at.Name == name ? at : at.Children.Select(child => Find(child, name)).FirstOrDefault(found => found != null);

    /// <summary>
    /// The compiler fills in the path of the file that calls, so this must be called from here and
    /// without an argument.
    /// </summary>
    static string ThisFile([CallerFilePath] string path = "") => path;
}
