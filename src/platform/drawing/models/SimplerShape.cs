namespace Kestrum.Platform;

/// <summary>What a simpler version keeps of a mesh: some of its corners, and triangles between them.</summary>
sealed record SimplerShape(int[] Corners, int[] Triangles, MeshPart[] Parts)
{
    public Mesh Of(Mesh whole) => whole.With([.. Corners.Select(corner => whole.Corners[corner])], Triangles, Parts, Corners);
}
