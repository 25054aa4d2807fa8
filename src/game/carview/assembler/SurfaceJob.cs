namespace Kestrum;

/// <summary>What is done to the outside of a car.</summary>
public enum SurfaceWork { Paint, Polish, Clean }

/// <summary>What a customer wants done at this moment; strokes of any other tool or color do not count.</summary>
public sealed record SurfaceJob(SurfaceWork Work, Color Wanted);
