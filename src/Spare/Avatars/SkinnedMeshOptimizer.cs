using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>
/// Belongs on an avatar whose animated parts have static copies. <see cref="SkinnedMeshOptimizeManager"/> chooses which are visible.
/// </summary>
public sealed class SkinnedMeshOptimizer : Component
{
    SkinnedMeshOptimizeManager.SkinnedMeshOptimizationData optimizationData;
    bool isEnabled = true;

    public readonly record struct MeshData(SkinnedRenderer SkinnedMesh, MeshRenderer Mesh);

    /// <summary>Each part with its static copy.</summary>
    public List<MeshData> Parts { get; set; } = [];

    /// <summary>Excludes the avatar from the optimization, for avatars that are shown outside the world.</summary>
    public void DisableOptimizer()
    {
        isEnabled = false;
        if (QBGameControllerBase.IsAlive)
            QBGameControllerBase.SkinnedMeshOptimizeManager.RemoveoptimizationData(optimizationData);
    }

    /// <summary>Hides the static copies.</summary>
    public void TurnOffMesh()
    {
        foreach (var part in Parts)
            part.Mesh.Enabled = false;
    }

    protected override void Start()
    {
        optimizationData = new(Parts.ConvertAll(part => part.SkinnedMesh), Parts.ConvertAll(part => part.Mesh));
        if (isEnabled)
            QBGameControllerBase.SkinnedMeshOptimizeManager.AddOptimizationData(optimizationData);
    }

    protected override void OnDestroy()
    {
        if (isEnabled && QBGameControllerBase.IsAlive)
            QBGameControllerBase.SkinnedMeshOptimizeManager.RemoveoptimizationData(optimizationData);
    }
}
