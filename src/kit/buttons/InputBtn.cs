/*
 * Create spawns the button from its template and stores it in Inst, and further calls return that
 * one as long as it is alive.
 */
namespace Kestrum;

/// <summary>One button for the whole game that covers the screen and takes any press, such as "go on".</summary>
public sealed class InputBtn : Component
{
    const string Path = "templates/ui/input_btn";

    [Authored] Canvas canvas = null!;
    [Authored] ProperButton btnInput = null!;

    public static InputBtn? Inst { get; private set; }
    public ProperButton Btn => btnInput;

    public static InputBtn? Create()
    {
        // One that was destroyed does not count, so the next call spawns another.
        if (Inst.IsAlive())
        {
            Clog.Log("[InputBtn] Already created");
            return Inst;
        }

        Stage stage = Stage.Current;
        if (!stage.Content.Has(Path))
        {
            // Callers have to expect null here, and Inst stays as it was.
            Clog.LogError($"[InputBtn] No template at {Path}");
            return null;
        }
        Inst = stage.Content.Template(Path).Spawn<InputBtn>();
        stage.Scenes.Keep(Inst!.Object);
        return Inst;
    }

    public void SetSorting(int order) => canvas.Order = order;
    public void On() => Object.Active = true;
    public void Off() => Object.Active = false;
}
