/*
 * Shows the account page and leaves the signing in to its owner, who binds the public buttons,
 * calls Open first, and calls ShowAccount whenever the account or IsChanging has changed.
 * ShowAccount switches between three groups of parts: signed out, signed in, and changing the
 * password. ShowWaiting lays a cover with a text over the page, and Say fills one line for success
 * and one for trouble.
 */
using Kestrum.Online;

namespace Kestrum;

/// <summary>The account page: one question at a time, from "who are you" to "shall it be gone".</summary>
public sealed class UserSignInUI : Component
{
    public EmailWidget emailLogWindow = null!;
    public PasswordWidget passwordWindow = null!;
    public MyButton btnClose = null!, btnLogGoogle = null!, btnSave = null!, btnOther = null!, btnPassword = null!, btnSignOutOthers = null!, btnSignOut = null!, btnRemoveAccount = null!;
    public UserCloudAccountDeleteUI deleteAccUI = null!;

    /// <summary>Over everything while somebody is asked.</summary>
    [Authored] SceneObject blockingUI = null!;
    public MyButton btnCancel = null!;
    [Authored] LocalizedTextPrinter waitingFor = null!;

    /// <summary>
    /// After ShowAccount just one of the three groups is active: the third needs a signed-in
    /// account and takes the place of the second.
    /// </summary>
    [Authored] List<SceneObject> rootNotSigned = [], rootSignedIn = [], rootChanging = [];
    /// <summary>What the first button does next.</summary>
    [Authored] LocalizedTextPrinter saveText = null!;
    [Authored] Label userId = null!, lastSaved = null!;

    /// <summary>What went well, and what did not.</summary>
    [Authored] LocalizedTextPrinter done = null!, trouble = null!;
    [Authored] SceneObject doneLine = null!, troubleLine = null!;

    public bool IsWaiting => blockingUI.Active;

    /// <summary>Shows the fields for a new password in place of what else one can do.</summary>
    [NotAuthored] public bool IsChanging { get; set; }

    /// <summary>
    /// Clears what an earlier visit may have left: password fields, cover, the question about
    /// deleting, and messages. The groups stay as they were until ShowAccount is called.
    /// </summary>
    public void Open()
    {
        Object.Active = true;
        IsChanging = false;
        ShowWaiting(null);
        deleteAccUI.Hide();
        Say(null);
    }

    public void ShowAccount(CloudSaveSystem account, DateTime? saved)
    {
        bool isIn = account.CurrentSignInMode != ESignInStatus.Not;
        foreach (SceneObject part in rootNotSigned) part.Active = !isIn;
        // Whoever is signed out cannot be changing his password: a leftover true becomes false
        // here, before the two groups below go by it.
        IsChanging &= isIn;
        foreach (SceneObject part in rootSignedIn) part.Active = isIn && !IsChanging;
        foreach (SceneObject part in rootChanging) part.Active = IsChanging;
        if (!isIn) return;
        // The same button saves or leads to the choice, so its text has to follow MustChoose each
        // time the account is shown.
        saveText.TranslatePrintNow(account.MustChoose ? "account_choose" : "account_save_now");
        btnPassword.Object.Active = account.CurrentSignInMode == ESignInStatus.EmailVSRA;
        userId.Text = Label.Plain(account.Name);
        // Without a known time the line is hidden, so that a date written earlier does not stay in
        // view.
        lastSaved.Object.Active = saved != null;
        if (saved is { } when) lastSaved.Text = RLM.TranslateInsert("account_last_saved", Garages.When(when));
    }

    /// <summary>Null when nobody is asked any more.</summary>
    public void ShowWaiting(string? textId)
    {
        blockingUI.Active = textId != null;
        if (textId != null) waitingFor.TranslatePrintNow(textId);
    }

    /// <summary>Nothing, or one thing.</summary>
    public void Say(string? textId, OnlineTrouble? why = null)
    {
        (doneLine.Active, troubleLine.Active) = (textId != null, why != null);
        if (textId != null) done.TranslatePrintNow(textId);
        // The number goes along because two troubles can share a sentence: TooBusy and NoService
        // both give erm_no_service.
        if (why is { } known) trouble.TranslatePrintWithReplace(TextOf(known), $"{(int)known}");
    }

    /// <summary>One clear sentence for each.</summary>
    public static string TextOf(OnlineTrouble trouble) => trouble switch
    {
        OnlineTrouble.InvalidEmailFormat => "erm_invalid_email_format",
        OnlineTrouble.WrongPassword => "erm_wrong_password",
        OnlineTrouble.NoSuchAccount => "erm_no_such_account",
        OnlineTrouble.AccountAlreadyExists => "erm_account_already_exists",
        OnlineTrouble.TooManyTries => "erm_too_many_tries",
        OnlineTrouble.SessionExpired => "erm_session_expired",
        OnlineTrouble.ProviderRefused => "erm_provider_refused",
        OnlineTrouble.HasChanged => "erm_has_changed",
        OnlineTrouble.CloudFull => "erm_cloud_full",
        OnlineTrouble.CloudUnreadable => "erm_cloud_unreadable",
        OnlineTrouble.Offline => "erm_offline",
        OnlineTrouble.TimedOut => "erm_timed_out",
        OnlineTrouble.Cancelled => "erm_cancelled",
        OnlineTrouble.NoService => "erm_no_service",
        OnlineTrouble.WeakPassword => "erm_weak_password",
        OnlineTrouble.TooBusy => "erm_no_service",
        OnlineTrouble.UnsafeLine => "erm_unsafe_line",
        OnlineTrouble.PasswordUnsure => "erm_password_unsure",
        _ => "erm_operation_failed",
    };
}
