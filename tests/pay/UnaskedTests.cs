using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Every screen of the game that can take the keys, opened over the garage while the player is about to press one.</summary>
[Collection(TheWorld.Name)]
public sealed class UnaskedTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void NothingThatOpensByItselfTakesAKeyForAYes()
    {
        using var game = new PlayedGame(folder, "main_menu");
        game.Do("wait 2");
        string content = Kestrum.ContentFolder.Find();
        string[] screens = [.. Directory.GetFiles(Path.Combine(content, "ui"), "*.jsonc", SearchOption.AllDirectories)
            .Where(file => File.ReadAllText(file) is var text && text.Contains("\"FirstFocus\"") && text.Contains("\"Canvas\"") && !file.Contains("gallery"))
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(content, file), null).Replace('\\', '/'))];
        Assert.True(screens.Length > 15);

        Focus focus = Stage.Current.Interface.Focus;
        List<string> slips = [];
        foreach (string screen in screens)
        {
            SceneObject opened = Stage.Current.Content.Template(screen).Spawn();
            List<FirstFocus> first = [];
            opened.GetInTree(first, includeInactive: true);
            int clicks = 0;
            foreach (Button button in first.Select(one => one.Object.Get<Button>()).OfType<Button>()) button.Clicked.Add(() => clicks++);
            // As whoever shows it would.
            foreach (FirstFocus one in first)
                for (SceneObject? at = one.Object; at != null; at = at.Parent) at.Active = true;
            for (int i = 0; i < 5; i++)
            {
                focus.Press(InterfaceKey.Confirm);
                Stage.Current.RunFrames(10, 1f / 60);
            }
            if (clicks > 0) slips.Add(screen);
            opened.Destroy();
            Stage.Current.RunFrames(70, 1f / 60);
        }
        Assert.Empty(slips);
    }
}
