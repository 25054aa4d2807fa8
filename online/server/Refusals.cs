/*
 * Wraps the rest of the pipeline and turns exceptions into a status code and a small JSON refusal.
 * InvokeAsync first sets the common headers, refuses plain http from addresses that are not at
 * home, and then calls next. What is thrown further in comes back to its catch clauses, which go
 * from the particular to the general. They answer only while the response has not started, since
 * status and headers cannot change afterwards. Forwarded headers must be applied before it,
 * because it relies on the scheme and the caller's address.
 */
using System.Text.Json;
using Microsoft.Extensions.Primitives;

namespace Kestrum.Online.Server;

/// <summary>Tells the game by name why something could not be done, and a stranger nothing else. The owner finds who was refused in the log.</summary>
sealed class Refusals(RequestDelegate next, ILogger<Refusals> log)
{
    static readonly KeyValuePair<string, StringValues>[] always =
    [
        new("Cache-Control", "no-store"), new("X-Content-Type-Options", "nosniff"), new("Referrer-Policy", "no-referrer"),
        new("Content-Security-Policy", "default-src 'none'; frame-ancestors 'none'"),
        new("Content-Disposition", "attachment"),
    ];

    public async Task InvokeAsync(HttpContext request)
    {
        // Set before next runs, so refusals carry them too and a handler can still replace them,
        // as the sign-in page does.
        foreach ((string name, StringValues value) in always) request.Response.Headers[name] = value;
        if (request.Request.IsHttps) request.Response.Headers.StrictTransportSecurity = "max-age=31536000";
        try
        {
            // Thrown inside the try so that the clause below logs and answers it like other
            // refusals, before a handler has read a password or session.
            if (!request.Request.IsHttps && request.Connection.RemoteIpAddress is { } caller && !RemoteStore.IsAtHome(caller)) throw new OnlineException(OnlineTrouble.UnsafeLine);
            await next(request);
        }
        catch (OnlineException refusal) when (!request.Response.HasStarted)
        {
            // Of the cause only the type is logged, not its message.
            log.LogWarning("{Caller} was refused {What}: {Trouble} {Cause}", Limits.CallerOf(request), WhatOf(request), refusal.Trouble, refusal.InnerException?.GetType().Name ?? "");
            // The status is coarse and the body holds the exact reason: TooManyTries, for one,
            // goes out as 400 with its own name.
            await Say(request, refusal.Trouble switch
            {
                OnlineTrouble.SessionExpired or OnlineTrouble.WrongPassword or OnlineTrouble.ProviderRefused => StatusCodes.Status401Unauthorized,
                OnlineTrouble.UnsafeLine => StatusCodes.Status403Forbidden,
                OnlineTrouble.HasChanged or OnlineTrouble.AccountAlreadyExists => StatusCodes.Status409Conflict,
                OnlineTrouble.NoService => StatusCodes.Status503ServiceUnavailable,
                _ => StatusCodes.Status400BadRequest,
            }, refusal.Trouble);
        }
        catch (BadHttpRequestException strange) when (!request.Response.HasStarted)
        {
            // Keeps the status the exception brings, such as the 415 thrown when a document is not
            // sent as JSON.
            await Say(request, strange.StatusCode, OnlineTrouble.OperationFailed);
        }
        catch (Exception broken) when (broken is JsonException or ArgumentException && !request.Response.HasStarted)
        {
            // Unreadable JSON and unfit arguments count as the caller's mistake, so they must be
            // caught before the general clause makes them a 500.
            await Say(request, StatusCodes.Status400BadRequest, OnlineTrouble.OperationFailed);
        }
        catch (OperationCanceledException) when (request.RequestAborted.IsCancellationRequested)
        {
            // Nobody is there to hear it.
        }
        catch (Exception fault) when (!request.Response.HasStarted)
        {
            log.LogError(fault, "{What} failed", WhatOf(request));
            await Say(request, StatusCodes.Status500InternalServerError, OnlineTrouble.OperationFailed);
        }
    }

    /// <summary>
    /// Limits.Refuse answers through this as well. The status has to be set first, because writing
    /// the body starts the response.
    /// </summary>
    public static Task Say(HttpContext request, int status, OnlineTrouble trouble)
    {
        request.Response.StatusCode = status;
        return request.Response.WriteAsJsonAsync(new Refusal(trouble), Wire.Json);
    }

    /// <summary>Never in the caller's own words, which might look like lines of the log.</summary>
    static string WhatOf(HttpContext request) => request.GetEndpoint()?.DisplayName ?? "something that is not here";
}
