/*
 * Plays the garage at random and checks the money after every round. PressAnything gathers the
 * controls that can be reached, presses one, and compares the change in the purse with the known
 * rewards from Pay and the prices NumbersOn reads from the pressed control. It throws a
 * DemoFailure when nothing can be pressed for too long or a change has no explanation, and
 * otherwise returns a tally of the changes.
 */
namespace Kestrum;

/// <summary>
/// Somebody presses whatever there is in the garage, as quickly as he can, for days. Nothing may get stuck, and whenever his
/// money changes, the price stood on what he pressed, or something brings just that.
/// </summary>
[Cheats("Garage", "touch")]
static class RestlessFingers
{
    const int PressesADay = 400, MostFramesBlocked = 900;

    /// <summary>They lead out of the garage.</summary>
    static readonly string[] waysOut = ["workshop", "build", "start", "drive about", "quit"];

    static GameWorld World => GameWorld.Self;

    public static async Task<string> PressAnything(int times = 10_000, int seed = 7)
    {
        Stage stage = Stage.Current;
        var dice = new Random(seed);
        HashSet<float> pay = [.. Pay()], reasons = [];
        var controls = new List<Control>();
        var changes = new SortedDictionary<float, int>();
        int blocked = 0;
        string last = "nothing";
        for (int press = 0, morning = 0; press < times;)
        {
            // True at press 0 and then every 400 presses. Moving morning on at once keeps a
            // blocked round from starting the same day twice.
            if (press == morning)
            {
                morning += PressesADay;
                Clog.Log($"[Restless] {press} presses, last on {last}, {changes.Values.Sum()} changes");
                new PlayerCheats(GameWorld.Self).Days();
                World.purse.Earn(50_000);
            }
            // Read after the morning's money is paid in, so that it isn't taken for a change.
            float before = World.purse.Money;
            reasons.Clear();
            reasons.UnionWith(pay);
            controls.Clear();
            stage.Scenes.FindAll(controls);
            // A control stays only if the topmost thing at its middle belongs to it; one covered
            // by a popup would not get the press.
            controls.RemoveAll(control => !control.IsUsable || waysOut.Contains(control.Object.Name) || stage.Interface.Pointers.Find(MiddleOf(control)) is not { } top || !top.IsWithin(control.Object));
            if (controls.Count > 0)
            {
                Control pressed = controls[dice.Next(controls.Count)];
                last = pressed.Object.Path;
                // Read before the press, which may change or remove the labels. Prices are negated
                // because paying lowers the purse.
                reasons.UnionWith(NumbersOn(pressed.Object).Select(static price => -price));
                stage.Interface.Pointers.Press(Pointers.LeftButton, MiddleOf(pressed));
                // What is dear wants to be held.
                for (int frames = dice.Next(50) == 0 ? 90 : 1; frames > 0; frames--) await stage.Tasks.NextFrame();
                stage.Interface.Pointers.Release(Pointers.LeftButton, stage.Interface.Pointers.Mouse.Position);
                press++;
            }
            await stage.Tasks.NextFrame();
            // Counts rounds in a row, so a single free one starts it again from 0.
            blocked = WorldState.UIInputBlocked || controls.Count == 0 ? blocked + 1 : 0;
            if (blocked > MostFramesBlocked) throw new DemoFailure($"stuck after {press} presses, the last on {last}");
            float change = World.purse.Money - before;
            if (change == 0) continue;
            // One reason may explain the change, or two together: a price of 500 with a reward of
            // 200 gives -300, and -300 - 200 is the known -500.
            if (!reasons.Contains(change) && !reasons.Any(reason => reasons.Contains(change - reason))) throw new DemoFailure($"nobody can explain {change:N0} after press {press} on {last}");
            changes[change] = changes.GetValueOrDefault(change) + 1;
        }
        return $"{times} presses, and every change has its reason: {string.Join(", ", changes.Select(static change => $"{change.Key:+#,0;-#,0}{(change.Value > 1 ? $" ×{change.Value}" : "")}"))}";
    }

    /// <summary>
    /// Joins all digits of a label, so "1,500" gives 1500. Labels without digits or with nine and
    /// more are left out.
    /// </summary>
    static IEnumerable<float> NumbersOn(SceneObject thing)
    {
        var texts = new List<Label>();
        thing.GetInTree(texts);
        return texts.Select(static text => string.Concat(text.Text.Where(char.IsAsciiDigit))).Where(static digits => digits is { Length: > 0 and < 9 }).Select(float.Parse);
    }

    /// <summary>
    /// Gathered once before the first press, with each daily reward also at two to five times its
    /// money.
    /// </summary>
    static IEnumerable<float> Pay()
    {
        yield return World.economy.moneyForAdsInMenuButton;
        foreach (ShopContent good in World.shopService.Goods.content.Values) yield return good.rewards.GetValueOrDefault(EShopItemType.Money);
        foreach (GlobalChallengeConfig goal in World.challenges.All.Values) yield return goal.reward.money;
        for (int gift = 0; gift < World.dailyRewards.Count; gift++)
            for (int times = 1; times <= 5; times++)
                yield return World.dailyRewards.RewardOf(gift).money * times;
    }

    static Vector2 MiddleOf(Control control) => control.Object.Get<Rect>()?.OnScreen.Center ?? default;
}
