namespace Kestrum.Platform;

/// <summary>A file of objects that only the main thread can finish.</summary>
/// <param name="Uses">Another such file that will be asked for then.</param>
public sealed record OpenedTree(Func<Content, SceneObject> Finish, string? Uses = null);
