/*
 * Finds which entry of the ground materials' frictions a collider's surface belongs to, by direct
 * match or, for painted terrain, through its map at the point's X and Z; without a surface or a
 * match it is 0.
 */
namespace Kestrum;

public sealed partial class Quorv_SceneManager
{
    Quorv_GroundMaterials? grounds;

    /// <summary>Which of the <see cref="Quorv_GroundMaterials"/> lies at this point of a collider.</summary>
    public int GroundAt(Collider collider, Vector3 point)
    {
        if (collider.Surface is not { } surface) return 0;
        grounds ??= Quorv_GroundMaterials.Instance;
        GroundMaterialFrictions[] known = grounds.frictions;
        // Backwards, so of two entries with the same surface the later wins.
        for (int i = known.Length - 1; i >= 0; i--)
            if (known[i].groundMaterial == surface)
                return i;
        foreach (TerrainFrictions painted in grounds.terrainFrictions)
            if (painted.groundMaterial == surface)
                return painted.surfaceIndexes[painted.map.At(point.X, point.Z)].index;
        return 0;
    }
}
