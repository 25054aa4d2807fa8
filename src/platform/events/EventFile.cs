using System.Text.Json;
using Serilog;
using Serilog.Core;
using Serilog.Events;
using Serilog.Formatting;

namespace Kestrum.Platform;

/// <summary>
/// One line for each event, in a few files that stay small. They are written beside the game, and now and then: the first one alone
/// takes as long as several frames.
/// </summary>
public sealed class EventFile(string folder) : IEventLog
{
    const int FilesKept = 4, LargestFile = 5 * 1024 * 1024;

    readonly Lazy<Logger> log = new(() => new LoggerConfiguration()
        .WriteTo.File(new Line(), Path.Combine(folder, "events.jsonl"), fileSizeLimitBytes: LargestFile, rollOnFileSizeLimit: true, retainedFileCountLimit: FilesKept, buffered: true, flushToDiskInterval: TimeSpan.FromSeconds(10))
        .CreateLogger());

    Task last = Task.CompletedTask;

    public Task Report(string name, Dictionary<string, object> details) =>
        last = last.ContinueWith(_ => log.Value.Information("{Name}{Details}", name, JsonSerializer.Serialize(details)), TaskScheduler.Default);

    public void Dispose()
    {
        Task.WaitAny(last);
        if (log.IsValueCreated) log.Value.Dispose();
    }

    sealed class Line : ITextFormatter
    {
        public void Format(LogEvent happened, TextWriter output) =>
            output.Write($$"""{"at":"{{happened.Timestamp:yyyy-MM-ddTHH:mm:ss}}","event":"{{Text(happened, "Name")}}","details":{{Text(happened, "Details")}}}{{'\n'}}""");

        static string Text(LogEvent happened, string property) => (string)((ScalarValue)happened.Properties[property]).Value!;
    }
}
