using System.Threading.RateLimiting;
using Microsoft.AspNetCore.HttpOverrides;
using Kestrum.Online;
using Kestrum.Online.Server;

WebApplicationBuilder builder = WebApplication.CreateBuilder(args);
// Addresses and forms of a request hold what nobody should read in a log.
builder.Logging.AddFilter("Microsoft", LogLevel.Warning).AddFilter("OpenIddict", LogLevel.Warning).AddFilter("Microsoft.Hosting.Lifetime", LogLevel.Information);
builder.WebHost.ConfigureKestrel(static server => server.AddServerHeader = false);
builder.Services.AddOwnProvider();
builder.Services.AddRateLimiter(limits =>
{
    limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
    int tries = builder.Configuration.GetValue("tries-a-minute", 60);
    limits.AddPolicy(Limits.Doors, request => RateLimitPartition.GetFixedWindowLimiter(Limits.CallerOf(request), _ => new() { PermitLimit = tries, Window = TimeSpan.FromMinutes(1) }));
});

string data = builder.Configuration["data"] ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Kestrum Online");
IIdentityProof proof = builder.Configuration["provider"] is { } authority
    ? new OutsideProof(new SignInProvider(authority, builder.Configuration["client"] ?? throw new InvalidOperationException("with --provider, say with --client what the game is called there")))
    : new OwnProof();
builder.Services.AddSingleton(new OnlineStore(Path.Combine(data, "players.db")) { Proof = proof });

WebApplication app = builder.Build();
// From a proxy on this machine only: it speaks https to the players, and without its word they would all be one caller.
app.UseForwardedHeaders(new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto });
app.UseRateLimiter();
app.UseMiddleware<Refusals>();
app.UseAuthentication(); // answers the provider's own addresses
app.MapStore();
if (proof is OwnProof) app.MapOwnProvider();
app.Run();
