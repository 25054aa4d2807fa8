using System.Net;
using Microsoft.AspNetCore.HttpOverrides;
using Kestrum.Online;
using Kestrum.Online.Server;

WebApplicationBuilder builder = WebApplication.CreateBuilder(args);
// Addresses and forms of a request hold what nobody should read in a log.
builder.Logging.AddFilter("Microsoft", LogLevel.Warning).AddFilter("OpenIddict", LogLevel.Warning).AddFilter("Microsoft.Hosting.Lifetime", LogLevel.Information);
builder.Logging.AddSimpleConsole(static line => (line.SingleLine, line.UseUtcTimestamp, line.TimestampFormat) = (true, true, "yyyy-MM-dd HH:mm:ss'Z' "));
builder.WebHost.ConfigureKestrel(static server => server.AddServerHeader = false);
builder.Services.AddOwnProvider();
builder.Services.AddRateLimiter(limits =>
{
    limits.GlobalLimiter = Limits.Of(builder.Configuration);
    limits.OnRejected = static (rejected, _) => Limits.Refuse(rejected.HttpContext);
});
// Whoever sends one letter a minute holds a place that others wait for.
builder.Services.AddRequestTimeouts(static timeouts => timeouts.DefaultPolicy = new() { Timeout = RemoteStore.Patience });

string data = builder.Configuration["data"] ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Kestrum Online");
IIdentityProof proof = builder.Configuration["provider"] is { } authority
    ? new OutsideProof(new SignInProvider(authority, builder.Configuration["client"] ?? throw new InvalidOperationException("with --provider, say with --client what the game is called there")))
    : new OwnProof();
builder.Services.AddSingleton(new OnlineStore(Path.Combine(data, "players.db")) { Proof = proof, ForgetsAfter = TimeSpan.FromDays(builder.Configuration.GetValue("forget-after-days", 3 * 365)) });

// It speaks https to the players, and without its word they would all be one caller. Anybody else's word counts for nothing.
var forwarded = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto };
if (builder.Configuration["proxy"] is { } proxy)
    forwarded.KnownProxies.Add(IPAddress.TryParse(proxy, out IPAddress? known) ? known : throw new InvalidOperationException($"--proxy '{proxy}' is no address; write it like this: --proxy 10.0.0.7"));

WebApplication app = builder.Build();
app.UseForwardedHeaders(forwarded);
app.UseMiddleware<Refusals>();
app.UseRateLimiter();
app.UseRequestTimeouts();
app.UseAuthentication(); // answers the provider's own addresses
app.MapStore();
if (proof is OwnProof) app.MapOwnProvider();
app.Run();
