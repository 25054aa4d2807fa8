/*
 * Runs the account page: Enter binds its buttons, and what needs the account goes through Ask,
 * which shows the waiting cover, runs one request at a time, and then carries on or tells the
 * trouble. Signing in leads on to Save, and Save turns into Look while a choice between two
 * garages is open. Look fills found and isOther, which KeepLocal and TakeOther read once the
 * player has chosen. Requests may outlast the page, so isOpen is checked after the waiting and
 * before the page is touched.
 */
using Kestrum.Online;

namespace Kestrum;

/// <summary>The player signs in, out, or chooses between two garages. Whatever takes long can be called off, and then nobody listens any more.</summary>
public sealed class StateAccount(GameWorld world, GameStateMachine sm, UserSignInUI page, CloudSaveDisplayUI choice) : StateBase(sm)
{
    /// <summary>To find a password that one has written down somewhere.</summary>
    static readonly TimeSpan patienceWithBrowser = TimeSpan.FromMinutes(10);

    /// <summary>
    /// Set while a request runs and null otherwise: Ask takes it as the sign of being busy, and the
    /// cancel button and Exit call the request off through it.
    /// </summary>
    CancellationTokenSource? asking;
    SignInProvider? provider;
    CloudLoadedData? found;
    bool isOpen, isOther;

    CloudSaveSystem Account => world.cloudSaveSystem;

    public override Task Enter(CancellationToken token)
    {
        isOpen = true;
        page.btnClose.OverrideMainCallback(Leave);
        page.btnCancel.OverrideMainCallback(() => asking?.Cancel());
        page.emailLogWindow.btnSignIn.OverrideMainCallback(() => SignIn(Account.TrySignInEmail));
        page.emailLogWindow.btnSignUp.OverrideMainCallback(() => SignIn(Account.TrySignUpEmail));
        page.btnLogGoogle.OverrideMainCallback(SignInElsewhere);
        page.btnSave.OverrideMainCallback(Save);
        page.btnOther.OverrideMainCallback(() => Look(other: true));
        page.btnPassword.OverrideMainCallback(() => ShowPassword(true));
        page.passwordWindow.btnChange.OverrideMainCallback(ChangePassword);
        page.btnSignOutOthers.OverrideMainCallback(() => Ask("account_wait", Account.SignOutOthers, () => page.Say("account_others_out")));
        page.btnSignOut.OverrideMainCallback(SignOut);
        page.btnRemoveAccount.OverrideMainCallback(() => page.deleteAccUI.Show(Delete));
        choice.localDataSelectBtn.OverrideMainCallback(KeepLocal);
        choice.cloudDataSelectBtn.OverrideMainCallback(TakeOther);
        choice.btnLater.OverrideMainCallback(Later);
        WorldState.Arrive();
        page.Open();
        // Stays hidden on each visit until FindProvider has an answer that is not null.
        page.btnLogGoogle.Off();
        Refresh();
        if (Account is { StoppedSince: not null, Stopped: { } why })
        {
            page.Say(null, why);
            page.emailLogWindow.Propose(Account.Name);
        }
        if (Account.MustChoose) Look(other: false);
        else if (Account.CurrentSignInMode == ESignInStatus.Not) Stage.Current.Tasks.Forget(FindProvider(token));
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        // Goes before Cancel: a request that ends because of it then finds the page closed, and
        // neither runs its follow-up nor writes a message.
        isOpen = false;
        asking?.Cancel();
        choice.Close();
        page.Object.Active = false;
        return Task.CompletedTask;
    }

    async Task FindProvider(CancellationToken token)
    {
        provider = await Account.GetProvider(token);
        if (isOpen && provider != null) page.btnLogGoogle.On();
    }

    void SignIn(Func<string, string, CancellationToken, Task<OnlineTrouble?>> how)
    {
        (string email, string password) = (page.emailLogWindow.UserEmail, page.emailLogWindow.UserPassword);
        Ask("account_wait", token => how(email, password, token), Save);
    }

    void SignInElsewhere()
    {
        if (provider is { } known) Ask("account_in_browser", token => Account.SignInWithProvider(known, Browser.Open, RLM.Translate("account_browser_done"), token), Save, patienceWithBrowser);
    }

    /// <summary>For a garage that was left elsewhere.</summary>
    void Look(bool other)
    {
        (found, isOther) = (null, other);
        Ask("account_wait", async token =>
        {
            (found, OnlineTrouble? trouble) = await Account.LoadSavesForCurrentUser(other, token);
            return trouble;
        }, () =>
        {
            // Nothing found is no trouble: for a kept garage the player is told there is none, and
            // for the account's own there is nothing to compare, so saving goes ahead.
            if (found != null) choice.DisplaySaves(world.ds, found, other);
            else if (other) page.Say("account_no_kept_garage");
            else Save();
        });
    }

    void Save()
    {
        if (Account.MustChoose)
        {
            Look(other: false);
            return;
        }
        world.ds.SaveAll();
        Ask("account_wait", Account.Save, () => page.Say("msg_save_success"));
    }

    void SignOut() => Ask("account_wait", async token =>
    {
        world.ds.SaveAll();
        await Account.TrySignOut(token);
        return null;
    }, () => Stage.Current.Tasks.Forget(FindProvider(CancellationToken.None)));

    void ShowPassword(bool isChanging)
    {
        page.IsChanging = isChanging;
        page.Say(null);
        Refresh();
    }

    void ChangePassword()
    {
        (string old, string fresh) = (page.passwordWindow.Old, page.passwordWindow.Fresh);
        Ask("account_wait", token => Account.ChangePassword(old, fresh, token), () =>
        {
            // Goes first, since it wipes the messages.
            ShowPassword(false);
            page.Say("account_password_changed");
        });
    }

    void Delete()
    {
        page.deleteAccUI.Hide();
        // Read before the request, because afterwards the account may no longer be signed in, and
        // the right closing message could not be chosen.
        bool isElsewhere = Account.CurrentSignInMode == ESignInStatus.GoogleSignIn;
        Ask("account_wait", Account.DeleteCurrentAccount, () => page.Say(isElsewhere ? "erm_delete_elsewhere" : "account_deleted"));
    }

    void KeepLocal()
    {
        // Turning down a kept garage changes nothing, so the choice just closes; turning down the
        // account's own has to be settled with the account.
        if (isOther) Later();
        else if (found is { } there) Ask("account_wait", token => Account.KeepLocalData(there, token), () => page.Say("msg_save_success"));
    }

    void TakeOther()
    {
        if (found is { } there) Ask("account_wait", token => Account.ApplySavesFromCloud(there, isOther, token), () => world.sceneService.LoadMainMenuScene(skipLoading: false));
    }

    /// <summary>The question stays: until it is answered, this computer writes nothing to the account.</summary>
    void Later()
    {
        choice.Close();
        if (!isOther) page.Say("account_decide_later");
    }

    void Leave()
    {
        if (WorldState.UIInputBlocked) return;
        if (page.IsChanging)
        {
            ShowPassword(false);
            return;
        }
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }

    /// <summary>
    /// A call while another request runs is dropped without a word. A null from what means success,
    /// and then runs only after that and with the page still open. Without patience given,
    /// RemoteStore.Patience is the limit.
    /// </summary>
    void Ask(string waitingFor, Func<CancellationToken, Task<OnlineTrouble?>> what, Action then, TimeSpan? patience = null)
    {
        if (asking == null) Stage.Current.Tasks.Forget(Run());

        async Task Run()
        {
            using var mine = asking = new CancellationTokenSource(patience ?? RemoteStore.Patience);
            var clock = System.Diagnostics.Stopwatch.StartNew();
            choice.Close();
            page.Say(null);
            page.ShowWaiting(waitingFor);
            // Stands if what throws: the finally block still takes the cover away and reports a
            // failure, while the exception goes on to Forget.
            OnlineTrouble? trouble = OnlineTrouble.OperationFailed;
            try
            {
                trouble = await what(mine.Token);
                // The cancel button and the time limit end the same token, so a Cancelled that
                // comes after RemoteStore.Patience or more is told as a time-out.
                if (trouble == OnlineTrouble.Cancelled && clock.Elapsed >= RemoteStore.Patience) trouble = OnlineTrouble.TimedOut;
            }
            finally
            {
                // Cleared before then runs, because then may call Ask again, as Save does after
                // signing in, and would be dropped otherwise.
                asking = null;
                if (isOpen)
                {
                    page.ShowWaiting(null);
                    Refresh();
                    if (trouble == null) then();
                    else page.Say(null, trouble);
                }
            }
        }
    }

    void Refresh()
    {
        // The account's own time wins; without one the time in the player's record is used, and if
        // that is unset too, the page shows no date.
        page.ShowAccount(Account, Account.LastSaved ?? (world.Data.gpd.lastTimeCloudSaved is { } saved && !saved.IsNull() ? saved.GetDateTime() : null));
        page.btnOther.Off();
        if (Account.CurrentSignInMode != ESignInStatus.Not) Stage.Current.Tasks.Forget(FindOther());
    }

    async Task FindOther()
    {
        if (await Account.HasOtherGarage(CancellationToken.None) && isOpen) page.btnOther.On();
    }
}
