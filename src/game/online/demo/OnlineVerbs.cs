using Kestrum.Online;

namespace Kestrum;

/// <summary>What demos can do with accounts.</summary>
[DemoVerbs]
static class OnlineVerbs
{
    const float ForPasswords = 240; // frames without a picture run far ahead

    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Expect("answer", _ => Stage.Current.Scenes.FindFirst<UserSignInUI>() is not { IsWaiting: true }, ForPasswords),
        DemoVerb.Expect("saved online", _ => GameWorld.Self.cloudSaveSystem is { IsSaving: false, MustChoose: false }, ForPasswords),
        DemoVerb.Expect("nobody in the store", _ => OnlineCheats.Store.CountAll() == 0),
        DemoVerb.Do("given a browser that signs in with TEXT", step =>
            Browser.Instead = page => _ = step.Text.Split(' ', 2) is [var email, var password] ? StandInBrowser.SignIn(page, email, password) : throw new DemoFailure("write an address and a password"), EStepKind.Happens),
        DemoVerb.Do("given a browser that nobody looks at", _ => Browser.Instead = static _ => { }, EStepKind.Happens),
    ];
}

[Cheats("Online", "cloud")]
static class OnlineCheats
{
    public static OnlineStore Store => GameWorld.Self.cloudSaveSystem.Accounts as OnlineStore ?? throw new DemoFailure("the accounts lie on a server");

    /// <summary>Things still arrive, but no answer does: the worst that a line can do.</summary>
    [Happens]
    public static bool LineCut
    {
        get => Store.Line != null;
        set => Store.Line = value ? static (isAnswer, _) => isAnswer ? throw new OnlineException(OnlineTrouble.Offline) : Task.CompletedTask : null;
    }

    /// <summary>As after half a year, or when the account was deleted from another computer.</summary>
    [Happens]
    public static bool SessionOver
    {
        get => Store.Line != null;
        set => Store.Line = value ? static (_, _) => throw new OnlineException(OnlineTrouble.SessionExpired) : null;
    }
}
