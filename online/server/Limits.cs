using System.Diagnostics;
using System.Net;
using System.Threading.RateLimiting;

namespace Kestrum.Online.Server;

/// <summary>What a caller wants, as far as it can be too much.</summary>
enum Crowd { Doors, NewAccounts, Documents }

/// <summary>Who asks too often or for too much at once waits, and nobody else does.</summary>
static class Limits
{
    static readonly TimeSpan betweenWarnings = TimeSpan.FromMinutes(1);
    static long lastWarning;

    static readonly int doorsAtOnce = Environment.ProcessorCount;

    /// <summary>Each may hold a whole garage, several times over.</summary>
    const int DocumentsAtOnce = 16, DocumentsOfOne = 4, RequestsOfOne = 1200;

    public static PartitionedRateLimiter<HttpContext> Of(IConfiguration settings)
    {
        int tries = settings.GetValue("tries-a-minute", 60), accounts = settings.GetValue("accounts-a-day", 30);
        return PartitionedRateLimiter.CreateChained(
            ForEach(tries, TimeSpan.FromMinutes(1), Crowd.Doors, Crowd.NewAccounts),
            ForEach(accounts, TimeSpan.FromDays(1), Crowd.NewAccounts),
            ForEach(RequestsOfOne, TimeSpan.FromMinutes(1), Crowd.Documents),
            AtOnce(DocumentsOfOne, CallerOf, Crowd.Documents),
            AtOnce(DocumentsAtOnce, static _ => "", Crowd.Documents),
            // A password takes a while on purpose.
            AtOnce(doorsAtOnce, static _ => "", Crowd.Doors, Crowd.NewAccounts));
    }

    /// <summary>Says that somebody asks too much, but not each time, or he could fill the log as well.</summary>
    public static async ValueTask Refuse(HttpContext request)
    {
        long last = Volatile.Read(ref lastWarning);
        if ((last == 0 || Stopwatch.GetElapsedTime(last) > betweenWarnings) && Interlocked.CompareExchange(ref lastWarning, Stopwatch.GetTimestamp(), last) == last)
            request.RequestServices.GetRequiredService<ILogger<Refusals>>().LogWarning("{Caller} asks too much, and perhaps others do", CallerOf(request));
        await Refusals.Say(request, StatusCodes.Status429TooManyRequests, OnlineTrouble.TooBusy);
    }

    public static string CallerOf(HttpContext request) => request.Connection.RemoteIpAddress switch
    {
        null => "",
        { IsIPv4MappedToIPv6: true } mapped => mapped.MapToIPv4().ToString(),
        // Every home has a great many of these.
        { AddressFamily: System.Net.Sockets.AddressFamily.InterNetworkV6 } home => new IPAddress([.. home.GetAddressBytes()[..8], .. new byte[8]]).ToString(),
        var caller => caller.ToString(),
    };

    static PartitionedRateLimiter<HttpContext> ForEach(int most, TimeSpan time, params Crowd[] crowds) => PartitionedRateLimiter.Create<HttpContext, string>(request => IsIn(request, crowds)
        ? RateLimitPartition.GetFixedWindowLimiter(CallerOf(request), _ => new() { PermitLimit = most, Window = time })
        : RateLimitPartition.GetNoLimiter(""));

    static PartitionedRateLimiter<HttpContext> AtOnce(int most, Func<HttpContext, string> whose, params Crowd[] crowds) => PartitionedRateLimiter.Create<HttpContext, string>(request => IsIn(request, crowds)
        ? RateLimitPartition.GetConcurrencyLimiter($"{whose(request)} ", _ => new() { PermitLimit = most, QueueLimit = 50 * most })
        : RateLimitPartition.GetNoLimiter(""));

    static bool IsIn(HttpContext request, Crowd[] crowds) => request.GetEndpoint()?.Metadata.GetMetadata<CrowdOf>() is { } asked && crowds.Contains(asked.Crowd);
}

sealed record CrowdOf(Crowd Crowd);
