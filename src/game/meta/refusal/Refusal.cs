namespace Kestrum;

/// <summary>Tells the player why he cannot have something yet, and every way to it.</summary>
public static class Refusal
{
    /// <summary>After a sponsor has given what was missing, <paramref name="goOn"/> does what he had wanted.</summary>
    public static void Energy(GameWorld world, int needed, Action? goOn = null) => Show<EnergyPopup>(world, "ui_popup_fuel", popup => popup.Show(world, needed, goOn));

    public static void Money(GameWorld world, string thing, float price) => Show<MoneyPopup>(world, "ui_popup_money", popup => popup.Show(world, thing, price));

    static void Show<T>(GameWorld world, string id, Action<T> show) where T : Component
    {
        SoundManager.Inst?.Play(world.audioClipsDb.refused, loop: false);
        Stage.Current.Tasks.Forget(Open());

        async Task Open()
        {
            if ((Stage.Current.Scenes.FindFirst<T>(includeInactive: true) ?? await world.uis.Spawn<T>(id)) is { } popup) show(popup);
        }
    }
}
