using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Identity;
using Microsoft.Data.Sqlite;

namespace Kestrum.Online;

/// <summary>
/// Accounts and documents in one file. The game has one of its own, and so has the program that serves many players.
/// Passwords and sessions are kept so that who reads the file can use neither.
/// </summary>
public sealed class OnlineStore(string file, TimeProvider? clock = null) : IAccounts, IDocuments
{
    public const int ShortestPassword = 5;

    const int WrongTries = 5, VersionsKept = 3, MostDocuments = 8, MostLetters = 16 * 1024 * 1024, LongestText = 254;

    static readonly TimeSpan lockedFor = TimeSpan.FromMinutes(15), sessionLasts = TimeSpan.FromDays(180);
    static readonly PasswordHasher<string> hasher = new();

    readonly TimeProvider clock = clock ?? TimeProvider.System;
    readonly Lazy<string> connection = new(() => Open(file));

    /// <summary>Who has signed in elsewhere, and how that is known to be true. Without it nobody can.</summary>
    public IIdentityProof? Proof { get; init; }

    /// <summary>What lies between who asks and the file, on the way there and on the way back. Tests and demos cut it.</summary>
    public Func<bool, CancellationToken, Task>? Line { get; set; }

    public Task<SignedIn> SignUp(string email, string password, CancellationToken token) => Run(token, () =>
    {
        email = AddressOf(email, password);
        string hash = hasher.HashPassword(email, password), id = NewId();
        using SqliteConnection store = Connect();
        try
        {
            Do(store, "insert into users (id, email, password) values ($1, $2, $3)", id, email, hash);
        }
        catch (SqliteException taken) when (taken.SqliteErrorCode == SQLitePCL.raw.SQLITE_CONSTRAINT)
        {
            throw new OnlineException(OnlineTrouble.AccountAlreadyExists);
        }
        return Begin(store, id, email, isFromProvider: false);
    });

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
        if (Proof == null) throw new OnlineException(OnlineTrouble.NoService);
        Identity who = await Proof.Check(identityToken, token);
        return await Run(token, () =>
        {
            using SqliteConnection store = Connect();
            if (who.IsOurs)
            {
                if (Ask(store, "select email from users where id = $1", who.Subject) is not string email) throw new OnlineException(OnlineTrouble.NoSuchAccount);
                return Begin(store, who.Subject, email, isFromProvider: false);
            }
            Do(store, "insert into users (id, subject) values ($1, $2) on conflict do nothing", NewId(), who.Subject);
            return Begin(store, (string)Ask(store, "select id from users where subject = $1", who.Subject)!, who.Name, isFromProvider: true);
        });
    }

    public Task SignOut(string session, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return Do(store, "delete from sessions where hash = $1", HashOf(session));
    });

    public Task Delete(string session, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        using SqliteTransaction all = store.BeginTransaction();
        string user = UserOf(store, session);
        Do(store, "delete from documents where user = $1", user);
        Do(store, "delete from tries where email = (select email from users where id = $1)", user);
        Do(store, "delete from sessions where user = $1", user);
        Do(store, "delete from users where id = $1", user);
        all.Commit();
        return Do(store, "pragma wal_checkpoint(truncate)"); // or his texts would stay in the journal
    });

    public Task<Document?> Read(string session, string name, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        using SqliteCommand ask = Command(store, "select version, saved, fields from documents where user = $1 and name = $2 order by version desc limit 1", UserOf(store, session), name);
        using SqliteDataReader found = ask.ExecuteReader();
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
        if (name.Length is 0 or > LongestText || fields.Sum(static field => (long)field.Key.Length + field.Value.Length) > MostLetters) throw new OnlineException(OnlineTrouble.CloudFull);
        string text = JsonSerializer.Serialize(fields);
        using SqliteConnection store = Connect();
        using SqliteTransaction all = store.BeginTransaction();
        string user = UserOf(store, session);
        long version = VersionOf(store, user, name);
        if (version != basedOn) throw new OnlineException(OnlineTrouble.HasChanged);
        if (version == 0 && (long)Ask(store, "select count(distinct name) from documents where user = $1", user)! >= MostDocuments) throw new OnlineException(OnlineTrouble.CloudFull);

        // Numbers never come again, or who has seen a deleted document could write over its successor.
        version = Math.Max(version + 1, clock.GetUtcNow().ToUnixTimeMilliseconds());
        Do(store, "insert into documents (user, name, version, saved, fields) values ($1, $2, $3, $4, $5)", user, name, version, Now, text);
        Do(store, "delete from documents where user = $1 and name = $2 and version not in (select version from documents where user = $1 and name = $2 order by version desc limit $3)", user, name, VersionsKept);
        all.Commit();
        return version;
    });

    public Task Delete(string session, string name, CancellationToken token) => Run(token, () =>
    {
        using SqliteConnection store = Connect();
        return Do(store, "delete from documents where user = $1 and name = $2", UserOf(store, session), name);
    });

    /// <summary>How much of anybody there is, for who wants to be sure that he is forgotten.</summary>
    public long CountAll()
    {
        using SqliteConnection store = Connect();
        return (long)Ask(store, "select (select count(*) from users) + (select count(*) from sessions) + (select count(*) from tries) + (select count(*) from documents)")!;
    }

    long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    static string Open(string file)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        if (!OperatingSystem.IsWindows() && !File.Exists(file)) new FileStream(file, new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite }).Dispose();
        string connection = new SqliteConnectionStringBuilder { DataSource = file, DefaultTimeout = 10 }.ToString();
        using var store = new SqliteConnection(connection);
        store.Open();
        Do(store, """
            pragma journal_mode = wal;
            create table if not exists users (id text primary key, email text unique, password text, subject text unique) strict;
            create table if not exists sessions (hash blob primary key, user text not null, used integer not null) strict;
            create table if not exists tries (email text not null, source text not null, count integer not null, last integer not null, primary key (email, source)) strict;
            create table if not exists documents (user text not null, name text not null, version integer not null, saved integer not null, fields text not null, primary key (user, name, version)) strict;
            """);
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
            if (Line is { } there) await there(false, token).ConfigureAwait(false);
            T answer = await Task.Run(work, token).WaitAsync(token).ConfigureAwait(false);
            if (Line is { } back) await back(true, token).ConfigureAwait(false);
            return answer;
        }
        catch (Exception trouble) when (trouble is SqliteException or IOException or UnauthorizedAccessException)
        {
            throw new OnlineException(OnlineTrouble.NoService, trouble);
        }
    }

    /// <summary>As it is stored: nobody has two accounts by writing his address in capitals.</summary>
    static string AddressOf(string email, string password)
    {
        email = email.Trim().ToLowerInvariant();
        int at = email.IndexOf('@');
        bool isAddress = email.Length is >= 6 and <= LongestText && at > 0 && email.LastIndexOf('.') > at && !email.Any(static letter => char.IsWhiteSpace(letter) || char.IsControl(letter));
        return isAddress && password.Length is >= ShortestPassword and <= LongestText ? email : throw new OnlineException(OnlineTrouble.InvalidEmailFormat);
    }

    (string Id, string Email) Check(string email, string password, string from)
    {
        email = AddressOf(email, password);
        using SqliteConnection store = Connect();
        Do(store, "delete from tries where last < $1", Now - (long)lockedFor.TotalSeconds);
        // It counts before it is known to be wrong, or who asks a hundred times at once has a hundred tries.
        object tries = Ask(store, "insert into tries (email, source, count, last) values ($1, $2, 1, $3) on conflict do update set count = count + 1, last = case when count < $4 then $3 else last end returning count", email, from, Now, WrongTries)!;
        if ((long)tries > WrongTries) throw new OnlineException(OnlineTrouble.TooManyTries);

        string? id = null, hash = null;
        using (SqliteCommand ask = Command(store, "select id, password from users where email = $1", email))
        using (SqliteDataReader found = ask.ExecuteReader())
            if (found.Read()) (id, hash) = (found.GetString(0), found.GetString(1));
        if (id == null) throw new OnlineException(OnlineTrouble.NoSuchAccount);
        if (hasher.VerifyHashedPassword(email, hash!, password) == PasswordVerificationResult.Failed) throw new OnlineException(OnlineTrouble.WrongPassword);
        Do(store, "delete from tries where email = $1 and source = $2", email, from);
        return (id, email);
    }

    SignedIn Begin(SqliteConnection store, string user, string name, bool isFromProvider)
    {
        string session = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        Do(store, "delete from sessions where used < $1", Now - (long)sessionLasts.TotalSeconds);
        Do(store, "insert into sessions (hash, user, used) values ($1, $2, $3)", HashOf(session), user, Now);
        return new SignedIn(user, name, session, isFromProvider);
    }

    string UserOf(SqliteConnection store, string session) =>
        Ask(store, "update sessions set used = $2 where hash = $1 and used >= $3 returning user", HashOf(session), Now, Now - (long)sessionLasts.TotalSeconds) as string
        ?? throw new OnlineException(OnlineTrouble.SessionExpired);

    static long VersionOf(SqliteConnection store, string user, string name) => (long)Ask(store, "select coalesce(max(version), 0) from documents where user = $1 and name = $2", user, name)!;

    static string NewId() => Guid.NewGuid().ToString("N");
    static byte[] HashOf(string session) => SHA256.HashData(Encoding.UTF8.GetBytes(session));

    static int Do(SqliteConnection store, string command, params object[] values)
    {
        using SqliteCommand made = Command(store, command, values);
        return made.ExecuteNonQuery();
    }

    static object? Ask(SqliteConnection store, string command, params object[] values)
    {
        using SqliteCommand made = Command(store, command, values);
        return made.ExecuteScalar();
    }

    static SqliteCommand Command(SqliteConnection store, string command, params object[] values)
    {
        SqliteCommand made = store.CreateCommand();
        made.CommandText = command;
        foreach ((int number, object value) in values.Index()) made.Parameters.AddWithValue($"${number + 1}", value);
        return made;
    }
}
