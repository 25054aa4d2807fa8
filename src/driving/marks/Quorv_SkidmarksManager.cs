namespace Kestrum;

/// <summary>The marks of all tyres, a layer for each ground.</summary>
public sealed class Quorv_SkidmarksManager : Quorv_Singleton<Quorv_SkidmarksManager>
{
    Quorv_Skidmarks[] skidmarks = [];

    /// <summary>
    /// Lengthens the trail of one wheel. What it returns belongs to that wheel alone and is to be handed over the next time;
    /// -1 begins a new trail. Where the ground changes, a trail ends and the next one begins.
    /// </summary>
    public int AddSkidMark(Vector3 pos, Vector3 normal, float intensity, float width, int lastIndex, int groundIndex)
    {
        if (groundIndex < 0 || groundIndex >= skidmarks.Length)
        {
            Stage.Log.Error($"[Quorv_SkidmarksManager] skidmarks[groundIndex] null {groundIndex}");
            return -1;
        }
        // The ground is part of the number: wheels on different grounds must not break each other's trails.
        int grounds = skidmarks.Length, last = lastIndex >= 0 && lastIndex % grounds == groundIndex ? lastIndex / grounds : -1;
        int added = skidmarks[groundIndex].AddSkidMark(pos, normal, intensity, width, last);
        return added < 0 ? -1 : added * grounds + groundIndex;
    }

    public void CleanSkidmarks()
    {
        foreach (Quorv_Skidmarks layer in skidmarks) layer.Clean();
    }

    public void CleanSkidmarks(int index) => skidmarks[index].Clean();

    protected override void OnCreated()
    {
        GroundMaterialFrictions[] grounds = Quorv_GroundMaterials.Instance.frictions;
        skidmarks = new Quorv_Skidmarks[grounds.Length];
        for (int i = 0; i < grounds.Length; i++)
        {
            skidmarks[i] = grounds[i].skidmark.Spawn<Quorv_Skidmarks>(Object)!;
            skidmarks[i].Object.Name += $"_{grounds[i].groundMaterial.Path}";
            skidmarks[i].Init();
        }
    }
}
