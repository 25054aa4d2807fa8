using System.Security.Cryptography;
using System.Text;
using Kestrum.Online;

namespace Kestrum;

/// <summary>
/// The player's account, and the copy of his garage there. Nothing is written there before he has decided which garage counts,
/// and nothing is taken from there unless he says so.
/// </summary>
public sealed class CloudSaveSystem(IAccounts accounts, IDocuments documents, DataService saves, SessionFile file, string server)
{
    public const string Garage = "Cloud save", OtherGarage = IDocuments.Left;

    const int MostInDoubt = 30;

    static readonly TimeSpan patienceAtTheEnd = TimeSpan.FromSeconds(2), patienceWithLines = TimeSpan.FromDays(1);

    readonly SemaphoreSlim turn = new(1);
    readonly Lock gate = new();
    readonly Log log = Stage.Current.Log;
    Dictionary<string, string>? waiting;
    readonly Clock clock = Stage.Current.Clock;
    Session? last = file.Read() is { } known && known.Server == server ? known : null;

    Session? session => last is { IsOver: false } known ? known : null;

    public IAccounts Accounts => accounts;

    /// <summary>The records are those of the other garage now.</summary>
    public event Action? Applied;

    public ESignInStatus CurrentSignInMode => session switch { null => ESignInStatus.Not, { Who.IsFromProvider: true } => ESignInStatus.GoogleSignIn, _ => ESignInStatus.EmailVSRA };
    public string CurrentUserId => session?.Who.UserId ?? "";

    /// <summary>Also of who was signed out without wanting it.</summary>
    public string Name => last?.Who.Name ?? "";

    /// <summary>Since the game was started.</summary>
    public DateTime? LastSaved { get; private set; }

    /// <summary>Since when the account no longer has what the player does; null when all is well. A line may be cut for a day before anybody is troubled with it.</summary>
    public DateTime? StoppedSince => last is { Saved: { } saved } known && (known.Version == null || known.Stopped is { } why && (!IsOfLine(why) || clock.LocalTime - saved > patienceWithLines)) ? saved : null;

    public OnlineTrouble? Stopped => last?.Stopped;

    public bool IsSaving => turn.CurrentCount == 0 || Volatile.Read(ref waiting) != null;

    /// <summary>There may be two garages, and he has not said which one he goes on in.</summary>
    public bool MustChoose => session is { Version: null };

    /// <summary>They outlive the saves: whoever deletes those still has his account.</summary>
    public static string AccountsBeside(string saves) => $"{Path.TrimEndingDirectorySeparator(saves)} accounts";

    public static CloudSaveSystem Open(GameWorld world)
    {
        string server = world.gameInit.Server ?? Stage.Current.Content.Asset<OnlineConfig>(OnlineConfig.File).Address, saves = world.ds.Folder.Path;
        if (server == "") server = AccountsBeside(saves);
        var file = new SessionFile(saves, Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Kestrum"));
        if (!Uri.TryCreate(server, UriKind.Absolute, out Uri? address) || address.IsFile)
        {
            var store = new OnlineStore(Path.Combine(server, "players.db"));
            return new CloudSaveSystem(store, store, world.ds, file, server);
        }
        var remote = new RemoteStore(address);
        return new CloudSaveSystem(remote, remote, world.ds, file, server);
    }

    public Task<OnlineTrouble?> TrySignInEmail(string email, string password, CancellationToken token) => SignIn(() => accounts.SignIn(email, password, token));
    public Task<OnlineTrouble?> TrySignUpEmail(string email, string password, CancellationToken token) => SignIn(() => accounts.SignUp(email, password, token));

    /// <summary>Null when only accounts of this place count.</summary>
    public async Task<SignInProvider?> GetProvider(CancellationToken token)
    {
        SignInProvider? found = null;
        await Try(async () => found = await accounts.GetProvider(token));
        return found;
    }

    /// <summary>Where the player has an account already.</summary>
    public Task<OnlineTrouble?> SignInWithProvider(SignInProvider provider, Action<Uri> open, string goodbye, CancellationToken token) =>
        SignIn(async () => await accounts.SignInWith(await BrowserSignIn.Run(provider, open, goodbye, token), token));

    /// <summary>Here it always works. That the session is worth nothing any more is only told to the server.</summary>
    public async Task TrySignOut(CancellationToken token)
    {
        if (session is not { } last) return;
        await Save(token);
        SetSignedOut();
        await Try(() => accounts.SignOut(last.Who.Session, token));
    }

    /// <summary>All other computers are signed out by it.</summary>
    public async Task<OnlineTrouble?> ChangePassword(string old, string fresh, CancellationToken token)
    {
        if (session is not { } known) return OnlineTrouble.SessionExpired;
        OnlineTrouble? trouble = await Try(() => accounts.ChangePassword(known.Who.Session, old, fresh, token));
        return trouble is OnlineTrouble.Offline or OnlineTrouble.TimedOut or OnlineTrouble.Cancelled ? OnlineTrouble.PasswordUnsure : trouble;
    }

    /// <summary>Called off, it may have happened; doing it again does no harm.</summary>
    public async Task<OnlineTrouble?> SignOutOthers(CancellationToken token) => session is { } known
        ? await Try(() => accounts.SignOutOthers(known.Who.Session, token)) is var trouble && trouble == OnlineTrouble.Cancelled ? OnlineTrouble.OperationFailed : trouble
        : OnlineTrouble.SessionExpired;

    /// <summary>All of it or nothing; the garage on this computer stays.</summary>
    public async Task<OnlineTrouble?> DeleteCurrentAccount(CancellationToken token)
    {
        if (session is not { } last) return null;
        // A save that is still on its way would write to a garage that is gone.
        await turn.WaitAsync(token);
        try
        {
            OnlineTrouble? trouble = await Try(() => accounts.Delete(last.Who.Session, token));
            if (trouble == null) SetSignedOut();
            return trouble;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>The record tells who its player is. Nobody believes it: it can be changed by hand.</summary>
    public void Sign(GlobalPlayerData player)
    {
        (player.AuthID, player.authStatus) = (CurrentUserId, CurrentSignInMode);
        if (LastSaved is { } when) player.lastTimeCloudSaved = new DateTimeData(when);
    }

    /// <summary>Right after everything was saved here: sends it beside the game.</summary>
    public bool TrySaveIfLoggedIn()
    {
        if (session is not { Version: not null }) return false;
        _ = Save(CancellationToken.None);
        return true;
    }

    /// <summary>What was last saved here, or why it did not get there.</summary>
    public Task<OnlineTrouble?> Save(CancellationToken token)
    {
        if (session is not { Version: not null }) return Task.FromResult<OnlineTrouble?>(null);
        Volatile.Write(ref waiting, saves.GetSerializedDataForCloud(CloudLoadedData.Types.Values));
        return Task.Run(async () =>
        {
            OnlineTrouble? trouble = await Try(async () =>
            {
                await turn.WaitAsync(token).ConfigureAwait(false);
                try
                {
                    // Of several that wait, the last one has everything.
                    if (Interlocked.Exchange(ref waiting, null) is { } fields) await Upload(fields, token).ConfigureAwait(false);
                }
                finally
                {
                    turn.Release();
                }
            }).ConfigureAwait(false);
            if (trouble is not (null or OnlineTrouble.Cancelled) && session is { } known) Remember(known, known with { Stopped = trouble });
            return trouble;
        }, CancellationToken.None);
    }

    /// <summary>The game ends, but not before this had a moment.</summary>
    public void SaveBeforeLeaving()
    {
        if (session is { Version: not null }) Save(CancellationToken.None).Wait(patienceAtTheEnd);
    }

    /// <summary>Whether somebody has gone on elsewhere since this computer last looked.</summary>
    public async Task<bool> HasMovedOn(CancellationToken token)
    {
        if (session is not { Version: { } version } known) return MustChoose;
        long now = version;
        if (await Try(async () => now = await documents.GetVersion(known.Who.Session, Garage, token)) == null && now != version && waiting == null)
            await Try(() => Settle(known, token));
        return MustChoose;
    }

    /// <summary>Whether there is one that lost a choice.</summary>
    public async Task<bool> HasOtherGarage(CancellationToken token)
    {
        long version = 0;
        if (session is { } known) await Try(async () => version = await documents.GetVersion(known.Who.Session, OtherGarage, token));
        return version > 0;
    }

    /// <summary>
    /// The garage of the account, or the one that lost the last choice. Null with a trouble when it could not be had, which is not the
    /// same as there being none.
    /// </summary>
    public async Task<(CloudLoadedData? Found, OnlineTrouble? Trouble)> LoadSavesForCurrentUser(bool other, CancellationToken token)
    {
        if (session is not { } known) return (null, OnlineTrouble.SessionExpired);
        CloudLoadedData? found = null;
        OnlineTrouble? trouble = await Try(async () =>
        {
            if (await documents.Read(known.Who.Session, other ? OtherGarage : Garage, token) is { } document) found = new CloudLoadedData(document);
        });
        // Nothing there: this garage is the one from now on.
        if (trouble == null && found == null && !other && MustChoose) Remember(known, known with { Version = 0, Sent = [] });
        return (found, trouble);
    }

    /// <summary>The player goes on in the garage of this computer; the one of the account is kept for a while.</summary>
    public async Task<OnlineTrouble?> KeepLocalData(CloudLoadedData there, CancellationToken token)
    {
        if (session is not { } known) return OnlineTrouble.SessionExpired;
        OnlineTrouble? trouble = await Leave(OtherGarage, there.Document.Fields, token);
        if (trouble != null) return trouble;
        Remember(known, known with { Version = there.Document.Version, Sent = [] });
        saves.SaveAll();
        return await Save(token);
    }

    /// <summary>The player goes on in the other garage; the one of this computer is kept for a while.</summary>
    public async Task<OnlineTrouble?> ApplySavesFromCloud(CloudLoadedData there, bool isOther, CancellationToken token)
    {
        if (session is not { } known) return OnlineTrouble.SessionExpired;
        if (!there.IsReadable) return OnlineTrouble.CloudUnreadable;
        saves.SaveAll();
        // Who has only just arrived leaves nothing behind.
        if (saves.GetData<GlobalPlayerData>()!.firstLaunchHappened && await Leave(OtherGarage, saves.GetSerializedDataForCloud(CloudLoadedData.Types.Values), token) is { } trouble) return trouble;
        there.PutInto(saves);
        Applied?.Invoke();
        // First here: otherwise the old garage would go on from the new one's version after a power cut.
        if (!saves.SaveAll()) return OnlineTrouble.OperationFailed;
        if (!isOther) Remember(known, known with { Version = there.Document.Version, Sent = [] });
        return null;
    }

    /// <summary>Something else that the player wants to leave there.</summary>
    public async Task<OnlineTrouble?> Leave(string name, Dictionary<string, string> fields, CancellationToken token) => session is { } known
        ? await Try(async () => await documents.Write(known.Who.Session, name, fields, await documents.GetVersion(known.Who.Session, name, token), token))
        : OnlineTrouble.SessionExpired;

    async Task<OnlineTrouble?> SignIn(Func<Task<SignedIn>> how)
    {
        SignedIn? who = null;
        OnlineTrouble? trouble = await Try(async () => who = await how());
        // Who is back goes on where he was; should another computer have been there meanwhile, the next save finds out.
        if (who != null) Remember(null, last is { IsOver: true } before && before.Who.UserId == who.UserId ? before with { Who = who, Stopped = null } : new Session(server, who, Version: null, Sent: [], clock.LocalTime));
        return trouble;
    }

    void SetSignedOut() => Remember(null, null);

    void End(Session known) => Remember(known, known with { Who = known.Who with { Session = "" }, Stopped = OnlineTrouble.SessionExpired });

    /// <summary>Unless the player has signed out meanwhile, or is somebody else.</summary>
    void Remember(Session? before, Session? now)
    {
        lock (gate)
        {
            if (before != null && session?.Who.Session != before.Who.Session) return;
            last = now;
            file.Write(now);
        }
    }

    async Task Upload(Dictionary<string, string> fields, CancellationToken token)
    {
        if (session is not { Version: { } version } known) return;
        Session sent = known with { Sent = [.. known.Sent.TakeLast(MostInDoubt), DigestOf(fields)] };
        Remember(known, sent);
        try
        {
            version = await documents.Write(known.Who.Session, Garage, fields, version, token).ConfigureAwait(false);
        }
        catch (OnlineException refusal) when (refusal.Trouble == OnlineTrouble.HasChanged)
        {
            if (await Settle(sent, token).ConfigureAwait(false) is not { } own) throw;
            version = await documents.Write(known.Who.Session, Garage, fields, own, token).ConfigureAwait(false);
        }
        LastSaved = clock.LocalTime;
        Remember(known, known with { Version = version, Sent = [], Saved = LastSaved, Stopped = null });
    }

    /// <summary>The garage there is not the one this computer knows. It may still have come from here, on a line that was cut before the answer; else the player has to choose.</summary>
    async Task<long?> Settle(Session known, CancellationToken token)
    {
        Document? there = await documents.Read(known.Who.Session, Garage, token).ConfigureAwait(false);
        bool isOwn = there != null && known.Sent.Contains(DigestOf(there.Fields));
        Remember(known, known with { Version = isOwn ? there!.Version : null });
        return isOwn ? there!.Version : null;
    }

    /// <summary>Whatever goes wrong has a name that the player can be told.</summary>
    async Task<OnlineTrouble?> Try(Func<Task> what)
    {
        try
        {
            await what().ConfigureAwait(false);
            return null;
        }
        catch (OnlineException trouble)
        {
            log.Info($"[Cloud] {trouble.Message}");
            if (trouble.Trouble == OnlineTrouble.SessionExpired && session is { } known) End(known);
            return trouble.Trouble;
        }
        catch (OperationCanceledException)
        {
            return OnlineTrouble.Cancelled;
        }
    }

    static bool IsOfLine(OnlineTrouble trouble) => trouble is OnlineTrouble.Offline or OnlineTrouble.TimedOut or OnlineTrouble.NoService or OnlineTrouble.TooBusy;

    static string DigestOf(IReadOnlyDictionary<string, string> fields)
    {
        using var digest = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach ((string name, string text) in fields.OrderBy(static field => field.Key, StringComparer.Ordinal)) digest.AppendData(Encoding.UTF8.GetBytes($"{name}\n{text}\n"));
        return Convert.ToHexString(digest.GetHashAndReset());
    }
}
