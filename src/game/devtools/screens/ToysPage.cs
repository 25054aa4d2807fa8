/*
 * Sets off the world's effects from one button and folds a panel with another. The lamps are
 * started once in OnStarted and are not part of Play, so pressing the button does not start them
 * again.
 */
namespace Kestrum;

/// <summary>What moves and colors things in the world, on the showroom's floor.</summary>
public sealed class ToysPage : Component
{
    [Authored] MyButton play = null!;
    [Authored] CameraShaker shaker = null!;
    [Authored] MaterialFlicker flicker = null!;
    [Authored] RendererColorer colorer = null!;
    [Authored] ByPartsDestroyer pile = null!;
    [Authored] ColorAnimator lamps = null!;
    [Authored] MaterialReplaceFlicker swan = null!;
    [Authored] Animator visitor = null!;
    [Authored] SceneObject greeting = null!;
    [Authored] HideShowBtn fold = null!;
    [Authored] SceneObject panel = null!;

    protected override void OnStarted()
    {
        play.AddMainCallback(Play);
        fold.AddMainCallback(Fold);
        lamps.Animate();
    }

    void Play()
    {
        shaker.PlayDefault();
        flicker.Flick();
        colorer.FadeToColor(new Color(0.2f, 0.5f, 0.7f), 1);
        pile.BreakAll(null);
        swan.Flick(6);
        greeting.Active = true;
        visitor.CrossFade("Wave", 0.1f);
    }

    void Fold()
    {
        // The panel takes the opposite of what the button says now. Both reads of isShown come
        // before the mode is switched; reading it after that could pair the panel with the wrong
        // mode.
        panel.Active = !fold.isShown;
        if (fold.isShown) fold.SetOpenMode();
        else fold.SetCloseMode();
    }
}
