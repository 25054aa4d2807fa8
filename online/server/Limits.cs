using System.Net;

namespace Kestrum.Online.Server;

/// <summary>Who asks too often waits, and nobody else does.</summary>
static class Limits
{
    public const string Doors = "doors";

    public static string CallerOf(HttpContext request) => request.Connection.RemoteIpAddress switch
    {
        null => "",
        { IsIPv4MappedToIPv6: true } mapped => mapped.MapToIPv4().ToString(),
        // Every home has a great many of these.
        { AddressFamily: System.Net.Sockets.AddressFamily.InterNetworkV6 } home => new IPAddress([.. home.GetAddressBytes()[..8], .. new byte[8]]).ToString(),
        var caller => caller.ToString(),
    };
}
