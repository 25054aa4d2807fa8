namespace Kestrum;

/// <summary>Helps to find out who switches an object off: the log then shows when it happened.</summary>
public sealed class DisabledLogger : Component
{
    protected override void OnDisabled() => Clog.LogRed($"ON DISABLE: {Object.Name}. Parent {Object.Parent?.Name ?? "none"}");
}
