using System.Text.Json;

namespace Kestrum.Online.Server;

/// <summary>Tells the game by name why something could not be done, and a stranger nothing else.</summary>
sealed class Refusals(RequestDelegate next, ILogger<Refusals> log)
{
    public async Task InvokeAsync(HttpContext request)
    {
        try
        {
            await next(request);
        }
        catch (OnlineException refusal) when (!request.Response.HasStarted)
        {
            if (refusal.InnerException is { } cause) log.LogWarning("{Trouble}: {Cause}", refusal.Message, cause.GetType().Name);
            await Say(request, refusal.Trouble switch
            {
                OnlineTrouble.SessionExpired or OnlineTrouble.WrongPassword or OnlineTrouble.ProviderRefused => StatusCodes.Status401Unauthorized,
                OnlineTrouble.HasChanged or OnlineTrouble.AccountAlreadyExists => StatusCodes.Status409Conflict,
                OnlineTrouble.NoService => StatusCodes.Status503ServiceUnavailable,
                _ => StatusCodes.Status400BadRequest,
            }, refusal.Trouble);
        }
        catch (BadHttpRequestException strange) when (!request.Response.HasStarted)
        {
            await Say(request, strange.StatusCode, OnlineTrouble.OperationFailed);
        }
        catch (Exception broken) when (broken is JsonException or ArgumentException && !request.Response.HasStarted)
        {
            await Say(request, StatusCodes.Status400BadRequest, OnlineTrouble.OperationFailed);
        }
    }

    static Task Say(HttpContext request, int status, OnlineTrouble trouble)
    {
        request.Response.StatusCode = status;
        return request.Response.WriteAsJsonAsync(new Refusal(trouble), Wire.Json);
    }
}
