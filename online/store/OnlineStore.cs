/*
 * Stores users, sessions, sign-in tries and document versions as rows of one SQLite file. Work on
 * behalf of a caller is handed to Run, which moves it to a pool thread and turns database and file
 * errors into NoService. Inside it, Connect opens a connection for that piece of work, and the
 * first use makes Open create or upgrade the tables. Signing up and signing in end in Begin, which
 * hands out a session; later calls give that session to UserOf to learn whose rows they may touch.
 * The state between calls lies in the file, so what must hold together is done in one transaction.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Identity;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Options;

namespace Kestrum.Online;

/// <summary>
/// Accounts and documents in one file. The game has one of its own, and so has the program that serves many players.
/// Passwords and sessions are kept so that who reads the file can use neither.
/// </summary>
public sealed class OnlineStore(string file, TimeProvider? clock = null) : IAccounts, IDocuments
{
    /// <summary>
    /// Lengths count UTF-16 units, while MostBytesOfAll is compared with stored UTF-8 bytes, old
    /// versions included. WrongTries is the last count let through: the sixth try is refused.
    /// </summary>
    const int ShortestOldPassword = 5, WrongTries = 5, VersionsKept = 3, MostDocuments = 8, MostSessions = 20, LongestText = 254, LongestPassword = 128, MostBytesOfAll = 12_000_000;

    /// <summary>A garage with everything in it has a tenth of these.</summary>
    const int MostLetters = 2_000_000;

    /// <summary>
    /// A session ends at whichever comes first: 180 days without use or 365 days after it began,
    /// however busy it was.
    /// </summary>
    static readonly TimeSpan lockedFor = TimeSpan.FromMinutes(15), unusedSessionLasts = TimeSpan.FromDays(180), sessionLasts = TimeSpan.FromDays(365);
    /// <summary>
    /// Raising the iteration count locks nobody out: a hash made with fewer still verifies, and
    /// Check replaces it at the next correct password.
    /// </summary>
    static readonly PasswordHasher<string> hasher = new(Options.Create(new PasswordHasherOptions { IterationCount = 210_000 }));

    readonly TimeProvider clock = clock ?? TimeProvider.System;
    /// <summary>
    /// Open waits for the first Connect and runs under the Lazy's lock, so simultaneous first
    /// callers all find the tables in place.
    /// </summary>
    readonly Lazy<string> connection = new(() => Open(file));

    /// <summary>Who has signed in elsewhere, and how that is known to be true. Without it nobody can.</summary>
    public IIdentityProof? Proof { get; init; }

    /// <summary>Accounts that nobody uses are deleted after so long. Without it they stay: on a player's own computer they are his.</summary>
    public TimeSpan? ForgetsAfter { get; init; }

    /// <summary>What lies between who asks and the file, on the way there and on the way back. Tests and demos cut it.</summary>
    public Func<bool, CancellationToken, Task>? Line { get; set; }

    public Task<SignedIn> SignUp(string email, string password, CancellationToken token) => Run(token, () =>
    {
        // From here on the address has its stored form, which the weakness test and the unique
        // column both compare against.
        email = AddressOf(email, password);
        if (PasswordRules.IsWeak(password, email)) throw new OnlineException(OnlineTrouble.WeakPassword);
        // Hashing is slow, so it is done before the connection is opened.
        string hash = hasher.HashPassword(email, password), id = NewId();
        using SqliteConnection store = Connect();
        // The unique email column decides who was first. Looking beforehand would let two
        // simultaneous sign-ups both find the address free.
        try
        {
            Do(store, "insert into users (id, email, password, used) values ($1, $2, $3, $4)", id, email, hash, Now);
        }
        catch (SqliteException taken) when (taken.SqliteErrorCode == SQLitePCL.raw.SQLITE_CONSTRAINT)
        {
            throw new OnlineException(OnlineTrouble.AccountAlreadyExists);
        }
        return Begin(store, id, email, isFromProvider: false);
    });

    /// <summary>
    /// Callers that name no source all share one, so their tries for an address add up in a single
    /// count.
    /// </summary>
    public Task<SignedIn> SignIn(string email, string password, CancellationToken token) => SignIn(email, password, from: "", token);

    /// <param name="from">Who tries too often is locked out only there: otherwise a stranger could keep a player from his garage.</param>
    public Task<SignedIn> SignIn(string email, string password, string from, CancellationToken token) => Run(token, () =>
    {
        (string id, email) = Check(email, password, from);
        using SqliteConnection store = Connect();
        return Begin(store, id, email, isFromProvider: false);
    });

    /// <summary>For a page that only wants to know whether it is him. Returns the user's id.</summary>
    public Task<string> Recognise(string email, string password, string from, CancellationToken token) => Run(token, () => Check(email, password, from).Id);

    public Task<SignInProvider?> GetProvider(CancellationToken token) => Task.FromResult(Proof?.Provider);

    public async Task<SignedIn> SignInWith(string identityToken, CancellationToken token)
    {
        // The token is checked before Run, so no connection is open during that wait, and what
        // Check throws reaches the caller untranslated.
        if (Proof == null) throw new OnlineException(OnlineTrouble.NoService);
        Identity who = await Proof.Check(identityToken, token);
        return await Run(token, () =>
        {
            using SqliteConnection store = Connect();
            if (who.IsOurs)
            {
                // Covers two cases: no such row gives null, and an account without an address
                // gives DBNull. Neither is a string.
                if (Ask(store, "select email from users where id = $1", who.Subject) is not string email) throw new OnlineException(OnlineTrouble.NoSuchAccount);
                return Begin(store, who.Subject, email, isFromProvider: false);
            }
            // The first sign-in makes the account, later ones change nothing here, and the select
            // below finds the id either way. Email and password stay null; a unique column in
            // SQLite takes any number of nulls.
            Do(store, "insert into users (id, subject, used) values ($1, $2, $3) on conflict do nothing", NewId(), who.Subject, Now);
            return Begin(store, (string)Ask(store, "select id from users where subject = $1", who.Subject)!, who.Name, isFromProvider: true);
        });
    }

    /// <summary>
    /// The session is not looked up first, so signing out with an ended or unknown one deletes
    /// nothing and still succeeds.
    /// </summary>
    public Task SignOut(string session, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return Do(store, "delete from sessions where hash = $1", HashOf(session));
    });

    public Task ChangePassword(string session, string old, string fresh, CancellationToken token) => ChangePassword(session, old, fresh, from: "", token);

    /// <summary>Returns the user's id.</summary>
    public Task<string> ChangePassword(string session, string old, string fresh, string from, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        // Who signs in elsewhere has no password here.
        if (Ask(store, "select email from users where id = $1", UserOf(store, session)) is not string email) throw new OnlineException(OnlineTrouble.OperationFailed);
        // The new password is judged before the old one is checked, so a weak choice costs none of
        // the five tries.
        if (fresh.Length > LongestPassword || PasswordRules.IsWeak(fresh, email)) throw new OnlineException(OnlineTrouble.WeakPassword);
        // Asked here because AddressOf, called by Check, would report the same length problem as
        // InvalidEmailFormat.
        if (!CanBeOld(old)) throw new OnlineException(OnlineTrouble.WrongPassword);
        // Must stay ahead of the transaction. Check writes through a connection of its own and
        // would wait for the lock that this one holds; the two slow hashes would also keep other
        // writers waiting.
        string id = Check(email, old, from).Id, hash = hasher.HashPassword(email, fresh);
        using SqliteTransaction all = store.BeginTransaction();
        UserOf(store, session); // it may have been ended meanwhile
        Do(store, "update users set password = $2 where id = $1", id, hash);
        // In the same transaction as the new password, so no other session outlives the change.
        // The one that asked goes on.
        EndOthers(store, id, session);
        all.Commit();
        return id;
    });

    public Task SignOutOthers(string session, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return EndOthers(store, UserOf(store, session), session);
    });

    public Task Delete(string session, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        using SqliteTransaction all = store.BeginTransaction();
        // The user row goes last: the tries are found through its email, which could no longer be
        // looked up afterwards.
        string user = UserOf(store, session);
        Do(store, "delete from documents where user = $1", user);
        Do(store, "delete from tries where email = (select email from users where id = $1)", user);
        Do(store, "delete from sessions where user = $1", user);
        Do(store, "delete from users where id = $1", user);
        all.Commit();
        // Has to follow the commit, since SQLite makes no checkpoint within a write transaction.
        // It moves the journal into the main file and cuts it to nothing.
        return Do(store, "pragma wal_checkpoint(truncate)"); // or his texts would stay in the journal
    });

    public Task<Document?> Read(string session, string name, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        using SqliteCommand ask = Command(store, "select version, saved, fields from documents where user = $1 and name = $2 order by version desc limit 1", UserOf(store, session), name);
        using SqliteDataReader found = ask.ExecuteReader();
        // Null means only that no version exists; a text that cannot be parsed is reported as
        // CloudUnreadable below.
        if (!found.Read()) return null;
        try
        {
            return new Document(found.GetInt64(0), DateTimeOffset.FromUnixTimeSeconds(found.GetInt64(1)), JsonSerializer.Deserialize<Dictionary<string, string>>(found.GetString(2))!);
        }
        catch (JsonException damage)
        {
            throw new OnlineException(OnlineTrouble.CloudUnreadable, damage);
        }
    });

    public Task<long> GetVersion(string session, string name, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return VersionOf(store, UserOf(store, session), name);
    });

    public Task<long> Write(string session, string name, IReadOnlyDictionary<string, string> fields, long basedOn, CancellationToken token) => Run(token, () =>
    {
        // Refused before a connection is opened. A name needs 1 to 254 letters.
        if (name.Length is 0 or > LongestText || IsTooLarge(fields)) throw new OnlineException(OnlineTrouble.CloudFull);
        string text = JsonSerializer.Serialize(fields, Wire.Json);
        using SqliteConnection store = Connect();
        using SqliteTransaction all = store.BeginTransaction();
        // The transaction takes the write lock when it begins, so nobody can write between this
        // look at the version and the insert. Of two writers with the same basedOn, the second
        // sees the first one's number and gets HasChanged.
        string user = UserOf(store, session);
        long version = VersionOf(store, user, name);
        if (version != basedOn) throw new OnlineException(OnlineTrouble.HasChanged);
        // Only a new name is counted. With eight documents a ninth is refused, while the eight can
        // still be written.
        if (version == 0 && (long)Ask(store, "select count(distinct name) from documents where user = $1", user)! >= MostDocuments) throw new OnlineException(OnlineTrouble.CloudFull);

        // Numbers never come again, or who has seen a deleted document could write over its successor.
        // So fine that what is made anew is never taken for what was deleted just before.
        version = Math.Max(version + 1, (clock.GetUtcNow() - DateTimeOffset.UnixEpoch).Ticks / TimeSpan.TicksPerMicrosecond);
        // Adds a row and leaves the former version in place. The number is microseconds since
        // 1970, unless the clock is behind: with 500 stored and a clock at 400, it is 501.
        Do(store, "insert into documents (user, name, version, saved, fields) values ($1, $2, $3, $4, $5)", user, name, version, Now, text);
        // Keeps the newest three of this document: of 10, 20, 30 and 40, version 10 goes.
        Do(store, "delete from documents where user = $1 and name = $2 and version not in (select version from documents where user = $1 and name = $2 order by version desc limit $3)", user, name, VersionsKept);
        // Each round drops the oldest superseded version among all documents of the user; the
        // newest of each is never chosen. With an old text of 4 million bytes and current ones of
        // 4 and 5 million, the total of 13 drops to 9 after one round. When only newest versions
        // are left and it is still too much, the throw leaves the transaction uncommitted, which
        // undoes the insert and the deletions alike.
        while ((long)Ask(store, "select sum(octet_length(fields)) from documents where user = $1", user)! > MostBytesOfAll)
            if (Do(store, """
                delete from documents where rowid = (select rowid from documents as old where user = $1
                    and version < (select max(version) from documents where user = $1 and name = old.name) order by version limit 1)
                """, user) == 0) throw new OnlineException(OnlineTrouble.CloudFull);
        all.Commit();
        return version;
    });

    /// <summary>
    /// Removes every kept version of the name. Deleting one that does not exist is no error.
    /// </summary>
    public Task Delete(string session, string name, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return Do(store, "delete from documents where user = $1 and name = $2", UserOf(store, session), name);
    });

    /// <summary>Also asked before it is sent: a server hangs up on whoever sends too much, and that looks like a bad line.</summary>
    internal static bool IsTooLarge(IReadOnlyDictionary<string, string> fields) => fields.Sum(static field => (long)field.Key.Length + field.Value.Length) > MostLetters;

    /// <summary>How much of anybody there is, for who wants to be sure that he is forgotten.</summary>
    public long CountAll()
    {
        using SqliteConnection store = Connect();
        return (long)Ask(store, "select (select count(*) from users) + (select count(*) from sessions) + (select count(*) from tries) + (select count(*) from documents)")!;
    }

    /// <summary>
    /// Whole seconds since 1970, the unit of every stored time. Only document versions are finer.
    /// </summary>
    long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    static string Open(string file)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        // SQLite would create the file with the default rights, so it is made first, readable by
        // its owner alone. The mode counts only on creation, and OpenOrCreate leaves the content
        // alone if another process was quicker.
        if (!OperatingSystem.IsWindows() && !File.Exists(file)) new FileStream(file, new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite }).Dispose();
        // A command waits up to ten seconds for another writer's lock before it fails.
        string connection = new SqliteConnectionStringBuilder { DataSource = file, DefaultTimeout = 10 }.ToString();
        using var store = new SqliteConnection(connection);
        store.Open();
        // Harmless on every start: existing tables are left as they are, even when they lack a
        // newer column. That is why the two columns are looked for below. The journal mode is
        // remembered by the file.
        Do(store, """
            pragma journal_mode = wal;
            create table if not exists users (id text primary key, email text unique, password text, subject text unique, used integer not null default 0) strict;
            create table if not exists sessions (hash blob primary key, user text not null, used integer not null, begun integer not null default 0) strict;
            create table if not exists tries (email text not null, source text not null, count integer not null, last integer not null, primary key (email, source)) strict;
            create table if not exists documents (user text not null, name text not null, version integer not null, saved integer not null, fields text not null, primary key (user, name, version)) strict;
            """);
        // Who signed in before sessions had an end stays in.
        if ((long)Ask(store, "select count(*) from pragma_table_info('sessions') where name = 'begun'")! == 0)
            Do(store, "alter table sessions add column begun integer not null default 0; update sessions set begun = used");
        // Nobody is forgotten for the time when it was not written down.
        if ((long)Ask(store, "select count(*) from pragma_table_info('users') where name = 'used'")! == 0)
            Do(store, "alter table users add column used integer not null default 0; update users set used = $1", DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        return connection;
    }

    SqliteConnection Connect()
    {
        var store = new SqliteConnection(connection.Value);
        store.Open();
        // What was deleted must not lie about in the file.
        Do(store, "pragma secure_delete = on; pragma synchronous = normal");
        return store;
    }

    /// <summary>Checking a password takes a while on purpose, and so does a disk.</summary>
    async Task<T> Run<T>(CancellationToken token, Func<T> work)
    {
        try
        {
            // The flag tells the direction: false on the way there, true on the way back.
            if (Line is { } there) await there(false, token).ConfigureAwait(false);
            // Cancelling ends the wait, not work that has already started: a cancelled Write may
            // still be committed.
            T answer = await Task.Run(work, token).WaitAsync(token).ConfigureAwait(false);
            if (Line is { } back) await back(true, token).ConfigureAwait(false);
            return answer;
        }
        catch (Exception trouble) when (trouble is SqliteException or IOException or UnauthorizedAccessException)
        {
            // Troubles that already have a name, such as WrongPassword, are not among the caught
            // types and pass unchanged.
            throw new OnlineException(OnlineTrouble.NoService, trouble);
        }
    }

    /// <summary>As it is stored.</summary>
    static string AddressOf(string email, string password) =>
        EmailAddress.Read(email) is { } address && CanBeOld(password) ? address : throw new OnlineException(OnlineTrouble.InvalidEmailFormat);

    /// <summary>
    /// Length alone, 5 to 128. New passwords must also pass PasswordRules, which asks for at least
    /// 8.
    /// </summary>
    static bool CanBeOld(string password) => password.Length is >= ShortestOldPassword and <= LongestPassword;

    (string Id, string Email) Check(string email, string password, string from)
    {
        email = AddressOf(email, password);
        using SqliteConnection store = Connect();
        // Clears everybody's outdated counts. No transaction surrounds Check, so the try counted
        // next stays counted when something below throws.
        Do(store, "delete from tries where last < $1", Now - (long)lockedFor.TotalSeconds);
        // It counts before it is known to be wrong, or who asks a hundred times at once has a hundred tries.
        object tries = Ask(store, "insert into tries (email, source, count, last) values ($1, $2, 1, $3) on conflict do update set count = count + 1, last = case when count < $4 then $3 else last end returning count", email, from, Now, WrongTries)!;
        // Tries one to five go on; the sixth returns 6 and stops before any hashing. The fifth is
        // the last to move the time, so knocking on does not lengthen the fifteen minutes.
        if ((long)tries > WrongTries) throw new OnlineException(OnlineTrouble.TooManyTries);

        string? id = null, hash = null;
        // A row found by its address has a password too, because SignUp writes both together and
        // SignInWith writes neither.
        using (SqliteCommand ask = Command(store, "select id, password from users where email = $1", email))
        using (SqliteDataReader found = ask.ExecuteReader())
            if (found.Read()) (id, hash) = (found.GetString(0), found.GetString(1));
        if (id == null) throw new OnlineException(OnlineTrouble.NoSuchAccount);
        PasswordVerificationResult answer = hasher.VerifyHashedPassword(email, hash!, password);
        if (answer == PasswordVerificationResult.Failed) throw new OnlineException(OnlineTrouble.WrongPassword);
        // The old hash in the condition matters: if the password was changed during the check, the
        // row no longer matches and the new one is not overwritten.
        if (answer == PasswordVerificationResult.SuccessRehashNeeded) Do(store, "update users set password = $2 where id = $1 and password = $3", id, hasher.HashPassword(email, password), hash!);
        // Success clears the count for this source only; other sources keep theirs.
        Do(store, "delete from tries where email = $1 and source = $2", email, from);
        return (id, email);
    }

    /// <summary>
    /// Call it without an open transaction: ForgetUnused begins its own, and SQLite connections do
    /// not nest them.
    /// </summary>
    SignedIn Begin(SqliteConnection store, string user, string name, bool isFromProvider)
    {
        // 64 hex letters from 32 random bytes. The caller gets the only copy, since the table
        // takes just the hash.
        string session = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        Do(store, "delete from sessions where used < $1 or begun < $2", Now - (long)unusedSessionLasts.TotalSeconds, Now - (long)sessionLasts.TotalSeconds);
        // Has to come before ForgetUnused, or a player returning after a long absence would be
        // deleted while signing in.
        Do(store, "update users set used = $2 where id = $1", user, Now);
        if (ForgetsAfter is { } unused) ForgetUnused(store, Now - (long)unused.TotalSeconds);
        Do(store, "insert into sessions (hash, user, used, begun) values ($1, $2, $3, $3)", HashOf(session), user, Now);
        // Runs after the insert so that the new session counts: the 21st pushes out the oldest.
        // Within one second, rowid tells which came later.
        Do(store, "delete from sessions where user = $1 and rowid not in (select rowid from sessions where user = $1 order by begun desc, rowid desc limit $2)", user, MostSessions);
        return new SignedIn(user, name, session, isFromProvider);
    }

    /// <summary>
    /// Turns a session into its user or throws SessionExpired, with no difference between unknown
    /// and ended. It may write, and inside a caller's transaction those writes are part of it.
    /// </summary>
    string UserOf(SqliteConnection store, string session)
    {
        string user = Ask(store, "select user from sessions where hash = $1 and used >= $2 and begun >= $3", HashOf(session), Now - (long)unusedSessionLasts.TotalSeconds, Now - (long)sessionLasts.TotalSeconds) as string
            ?? throw new OnlineException(OnlineTrouble.SessionExpired);
        // Once a day is enough: whoever writes keeps all others waiting.
        if (Do(store, "update sessions set used = $2 where hash = $1 and used < $3", HashOf(session), Now, Now - (long)TimeSpan.FromDays(1).TotalSeconds) > 0)
            Do(store, "update users set used = $2 where id = $1", user, Now);
        // Cleared before the caller goes on, so whoever reads this document after thirty days
        // finds none.
        Do(store, "delete from documents where user = $1 and name = $2 and saved < $3", user, IDocuments.Left, Now - (long)IDocuments.LeftIsKept.TotalSeconds);
        return user;
    }

    /// <summary>
    /// Users go last because the other deletions find their rows through them, and one transaction
    /// keeps rows without an owner from being left behind.
    /// </summary>
    static void ForgetUnused(SqliteConnection store, long before)
    {
        using SqliteTransaction all = store.BeginTransaction();
        Do(store, """
            delete from documents where user in (select id from users where used < $1);
            delete from tries where email in (select email from users where used < $1);
            delete from sessions where user in (select id from users where used < $1);
            delete from users where used < $1
            """, before);
        all.Commit();
    }

    static int EndOthers(SqliteConnection store, string user, string session) => Do(store, "delete from sessions where user = $1 and hash <> $2", user, HashOf(session));

    /// <summary>
    /// Versions start above 0, so 0 can stand for no document, and the first Write must be based on
    /// 0.
    /// </summary>
    static long VersionOf(SqliteConnection store, string user, string name) => (long)Ask(store, "select coalesce(max(version), 0) from documents where user = $1 and name = $2", user, name)!;

    static string NewId() => Guid.NewGuid().ToString("N");
    /// <summary>
    /// The text is hashed as it stands, so a session in lower-case letters would not be found.
    /// </summary>
    static byte[] HashOf(string session) => SHA256.HashData(Encoding.UTF8.GetBytes(session));

    /// <summary>
    /// Returns the number of rows changed, which Write and UserOf use to see whether anything
    /// matched.
    /// </summary>
    static int Do(SqliteConnection store, string command, params object[] values)
    {
        using SqliteCommand made = Command(store, command, values);
        return made.ExecuteNonQuery();
    }

    /// <summary>
    /// Gives the first column of the first row: null when there is no row, DBNull when the column
    /// is null. Integers come as long, hence the casts.
    /// </summary>
    static object? Ask(SqliteConnection store, string command, params object[] values)
    {
        using SqliteCommand made = Command(store, command, values);
        return made.ExecuteScalar();
    }

    static SqliteCommand Command(SqliteConnection store, string command, params object[] values)
    {
        // A command made this way joins the transaction open on its connection, so callers need
        // not pass it on.
        SqliteCommand made = store.CreateCommand();
        made.CommandText = command;
        // Values are bound by position, the first as $1, and a statement may use the same number
        // several times.
        foreach ((int number, object value) in values.Index()) made.Parameters.AddWithValue($"${number + 1}", value);
        return made;
    }
}
