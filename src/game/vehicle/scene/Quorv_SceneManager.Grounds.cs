namespace Kestrum;

public sealed partial class Quorv_SceneManager
{
    Quorv_GroundMaterials? grounds;

    /// <summary>Which of the <see cref="Quorv_GroundMaterials"/> lies at this point of a collider.</summary>
    public int GroundAt(Collider collider, Vector3 point)
    {
        if (collider.Surface is not { } surface) return 0;
        GroundMaterialFrictions[] known = (grounds ??= Quorv_GroundMaterials.Instance).frictions;
        for (int i = known.Length - 1; i >= 0; i--)
            if (known[i].groundMaterial == surface)
                return i;
        return 0;
    }
}
