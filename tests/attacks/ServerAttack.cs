using System.Diagnostics;
using Kestrum.Online;

namespace Kestrum.Tests;

/// <summary>
/// One caller does what he can to use up a server of his own on this machine, while somebody else saves his garage there. Tells
/// what it cost them both.
/// </summary>
sealed class ServerAttack : IDisposable
{
    const int Readers = 16, Writers = 8;
    static readonly int[] sizes = [16_000_000, 8_000_000, 4_000_000, 2_000_000, 1_000_000];

    readonly OnlineServer server = new("--accounts-a-day", "30", "--tries-a-minute", "60");
    readonly Dictionary<string, string> garage = new() { ["cars"] = new('c', 150_000) };

    /// <summary>In megabytes, at its highest.</summary>
    public long Memory { get; private set; }

    /// <summary>Of the other player's saves.</summary>
    public TimeSpan LongestSave { get; private set; }
    public int Failed { get; private set; }
    public int Accounts { get; private set; }
    public long Disk => Directory.GetFiles(server.Data).Sum(static file => new FileInfo(file).Length) / 1_000_000;

    public void Dispose() => server.Dispose();

    public static void Print(int seconds)
    {
        using var attack = new ServerAttack();
        attack.Run(TimeSpan.Zero).Wait();
        Console.WriteLine($"left alone: {attack.Memory} MB of memory, longest save of a player {attack.LongestSave.TotalMilliseconds:0} ms");
        attack.Run(TimeSpan.FromSeconds(seconds)).Wait();
        Console.WriteLine($"{Readers} readers and {Writers} writers for {seconds} s: {attack.Memory} MB, longest save {attack.LongestSave.TotalMilliseconds:0} ms, {attack.Failed} failed");
        attack.MakeAccounts(TimeSpan.FromSeconds(seconds)).Wait();
        Console.WriteLine($"one caller made {attack.Accounts} accounts in {seconds} s and filled {attack.Disk} MB");
    }

    public async Task Run(TimeSpan time)
    {
        (LongestSave, Failed) = (TimeSpan.Zero, 0);
        using var over = new CancellationTokenSource();
        using RemoteStore stranger = From("198.51.100.7"), player = From("203.0.113.9");
        SignedIn own = await player.SignUp($"{Guid.NewGuid():N}@example.org", "correct horse", default);
        List<Task> attack = [];
        if (time > TimeSpan.Zero)
        {
            SignedIn his = await stranger.SignUp($"{Guid.NewGuid():N}@example.org", "battery staple", default);
            Dictionary<string, string> largest = await Largest(stranger, his);
            for (int i = 0; i < Readers; i++) attack.Add(Again(() => stranger.Read(his.Session, "0", over.Token), over.Token));
            for (int i = 0; i < Writers; i++)
            {
                string name = $"{i}";
                attack.Add(Again(async () => await stranger.Write(his.Session, name, largest, await stranger.GetVersion(his.Session, name, over.Token), over.Token), over.Token));
            }
        }
        long version = 0;
        var all = Stopwatch.StartNew();
        for (int saves = 0; saves < 10 || all.Elapsed < time; saves++)
        {
            var clock = Stopwatch.StartNew();
            try
            {
                version = await player.Write(own.Session, "garage", garage, version, default);
            }
            catch (OnlineException)
            {
                Failed++;
            }
            if (clock.Elapsed > LongestSave) LongestSave = clock.Elapsed;
            Memory = Math.Max(Memory, server.Memory / 1_000_000);
            await Task.Delay(50);
        }
        over.Cancel();
        await Task.WhenAll(attack);
    }

    /// <summary>Each with as much in it as it may hold.</summary>
    public async Task MakeAccounts(TimeSpan time)
    {
        using RemoteStore stranger = From("198.51.100.8");
        // A slow server takes its time for the first one.
        for (var clock = Stopwatch.StartNew(); clock.Elapsed < time || Accounts == 0 && clock.Elapsed < TimeSpan.FromMinutes(1);)
            try
            {
                SignedIn his = await stranger.SignUp($"{Guid.NewGuid():N}@example.org", "battery staple", default);
                Accounts++;
                Dictionary<string, string> largest = await Largest(stranger, his);
                for (int i = 0; i < 8; i++)
                {
                    long version = await stranger.GetVersion(his.Session, $"{i}", default);
                    for (int again = 0; again < 3 && clock.Elapsed < time; again++) version = await stranger.Write(his.Session, $"{i}", largest, version, default);
                }
            }
            catch (OnlineException)
            {
                await Task.Delay(20);
            }
    }

    static async Task<Dictionary<string, string>> Largest(RemoteStore store, SignedIn who)
    {
        foreach (int size in sizes)
            try
            {
                var fields = new Dictionary<string, string> { ["x"] = new('x', size - 100) };
                await store.Write(who.Session, "0", fields, await store.GetVersion(who.Session, "0", default), default);
                return fields;
            }
            catch (OnlineException tooLarge) when (tooLarge.Trouble == OnlineTrouble.CloudFull)
            {
            }
        throw new InvalidOperationException("not even a small garage finds room");
    }

    static async Task Again(Func<Task> what, CancellationToken over)
    {
        while (!over.IsCancellationRequested)
            try
            {
                await what();
            }
            catch (OperationCanceledException)
            {
            }
            catch (OnlineException)
            {
                await Task.Delay(10, CancellationToken.None);
            }
    }

    /// <summary>The server believes a proxy on the same machine, and this one speaks for several callers.</summary>
    RemoteStore From(string caller) => new(server.Address, new Proxy(caller));

    sealed class Proxy(string caller) : DelegatingHandler(new SocketsHttpHandler())
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            request.Headers.Add("X-Forwarded-For", caller);
            request.Headers.Add("X-Forwarded-Proto", "https");
            return base.SendAsync(request, token);
        }
    }
}
