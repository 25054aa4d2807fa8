namespace Kestrum;

/// <summary>For when something cannot go on: says so and offers the ways out, where a loading screen would stand for ever.</summary>
public sealed class TroublePanel : Component
{
    [Handed] readonly IWithScenes world = null!;
    [Authored] LocalizedTextPrinter _title = null!, _whatNow = null!;

    /// <summary>For whoever the player tells about it.</summary>
    [Authored] Label _details = null!;
    [Authored] MyButton _garage = null!, _quit = null!;

    static TroublePanel? instance;

    public static bool IsOpen => instance is { Object.Active: true };

    /// <summary>The texts tell what could not be done, and what the player can do.</summary>
    public static void Show(string textId, Exception trouble, string whatNowId = "trouble_what_now")
    {
        if (instance.IsAlive()) instance.Open(textId, trouble, whatNowId);
    }

    public void Close() => Object.Active = false;

    protected override void OnCreated()
    {
        instance = this;
        _garage.AddMainCallback(GoToGarage);
        _quit.AddMainCallback(Quit);
        Close();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    void Open(string textId, Exception trouble, string whatNowId)
    {
        Object.Active = true;
        InterSceneLoading.Leave();
        WorldState.LetGoOfAll();
        WorldState.Arrive();
        Stage.Interface.TakesInput = true;
        _title.TranslatePrintNow(textId);
        _whatNow.TranslatePrintNow(whatNowId);
        string? log = world.gameInit?.LogPath;
        _details.Text = Label.Plain(log == null ? trouble.Message : $"{trouble.Message}\n{RLM.TranslateInsert("trouble_log", log)}");
        _garage.SetInteractable(world.sceneService != null);
    }

    void GoToGarage()
    {
        Close();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    void Quit() => Stage.Leave();
}
