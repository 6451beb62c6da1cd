using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// Applies terrain changes during play. Clients only send what broke the terrain and each computes the damage itself, so an event takes a
/// few bytes even for a large crater. Does nothing in a world without terrain.
/// </summary>
public class RuntimeEventManager(QBCubeModelPrototypeTerrain? cubeModelPrototypeTerrain,
    QBCubeModelFineGrainedTerrain? cubeModelFineGrainedTerrain)
{
    const float MinExplosionDust = 1.5f;

    readonly AccumulatedCubeDamages localAccumulatedCubeDamages = new();
    readonly TerrainConflicts disputes = new(PhysicalPropertiesOf);

    /// <summary>False while joining a world, because its craters are old.</summary>
    protected bool doEffects;

    static PhysicalProperties PhysicalPropertiesOf(byte material) =>
        QBGameControllerBase.Game.MaterialRepository.GetMaterialPhysicalProperties(material);

    /// <summary>Applies an explosion of the local player and sends it to the other clients if anything broke.</summary>
    public void SendRuntimeEvent(ExplosionEvent explosion)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null
            || !disputes.ApplyLocal(explosion, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain))
            return;
        Show(explosion);
        // The server only accepts explosions near the player or their vehicle, and earlier positions may have been lost.
        QBGameControllerBase.Game.TransformNetworkManager.ReportNow();
        QBGameControllerBase.OperationRequests.SendRuntimeEventOperation(explosion);
    }

    /// <summary>Applies an explosion that every client triggers itself.</summary>
    public void ExecuteRuntimeEventLocal(ExplosionEvent explosion)
    {
        if (cubeModelPrototypeTerrain is not null && cubeModelFineGrainedTerrain is not null
            && RemoveCubes.Apply(explosion, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain, PhysicalPropertiesOf))
            Show(explosion);
    }

    /// <summary>Applies and sends a cube that this client adds or removes.</summary>
    public void SendRuntimeEvent(SingleCubeFineGrainedEvent change)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null)
            return;
        if (disputes.ApplyLocal(change, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain))
            Show(change);
        // A cube that isn't part of the original terrain was added by a player.
        if (change.RuntimeEventType == RuntimeEventType.FineGrainedSingleCubeRemove && !cubeModelPrototypeTerrain.RemovedCubesContainsKey(
            CubeMathFunctions.FromLocalPosToLocalPos(change.Position, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain)))
            change.OverrideRuntimeType(RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube);
        QBGameControllerBase.OperationRequests.SendRuntimeEventOperation(change);
    }

    /// <summary>
    /// Damages a cube with a weapon of the local player. The cube breaks when its accumulated damage is high enough. Returns false if
    /// nothing there can break.
    /// </summary>
    public bool SendRemoveOneFineGrainedCube(VoxelHit voxelHit, float damage)
    {
        // Cube models on the ground are never damaged, regardless of their material.
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(voxelHit.WoId) is not QBCubeModelTerrain model)
            return false;
        var finePosition = CubeMathFunctions.WorldPosToFineGrainedLocalPos(voxelHit.Point, voxelHit.Normal);
        var cube = model[voxelHit.CubePos];
        if (cube.IsEmpty && cubeModelFineGrainedTerrain is not null)
            cube = cubeModelFineGrainedTerrain[finePosition];
        if (cube.IsEmpty)
            return false;

        var position = model is QBCubeModelPrototypeTerrain ? finePosition : voxelHit.CubePos;
        float total = localAccumulatedCubeDamages.AddDamageToCube(damage, position);
        switch (RemoveCubes.RemoveOneCube.CanRemoveCube(cube, total, PhysicalPropertiesOf))
        {
            case CubeDamageState.Destroyed:
                SendRuntimeEvent(new SingleCubeFineGrainedEvent(position));
                return true;
            case CubeDamageState.ReceivedDamage:
                SharedWorldObjectGameplayFunctions.DustEfffect(TemplatePool.Instance.ParticleCubeDust, voxelHit.Point, 1);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Restores the terrain as it was built.</summary>
    public void ResetTerrain()
    {
        cubeModelFineGrainedTerrain?.Reset();
        cubeModelPrototypeTerrain?.Reset();
        // The small cubes are already gone. Without new meshes, players could see through the ground.
        MeshAtOnce();
        localAccumulatedCubeDamages.Clear();
        disputes.Clear();
    }

    /// <summary>Call this when the world is closed.</summary>
    public void Destroy() => UpdateController.RemoveUpdateObject(localAccumulatedCubeDamages);

    /// <summary>Applies an event from another player.</summary>
    protected void HandleForeignEvent(RuntimeEvent change)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null)
            return;
        if (disputes.ApplyRemote(change, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain, out var disputed))
            Show(change);
        foreach (var cell in disputed)
            SendRuntimeEvent(new SingleCubeFineGrainedEvent(cell));
    }

    void Show(RuntimeEvent change)
    {
        if (!doEffects)
            return;
        if (change is ExplosionEvent { ExplosionValuesStruct.Radius: var radius })
            Show(TemplatePool.Instance.ParticleCubeDust, change, MathF.Max(MinExplosionDust, radius));
        else
            Show(TemplatePool.Instance.ParticleCubeDustDestroyed, change, 1);
    }

    /// <summary>Shows the dust and, in the same frame, replaces the large cubes by small ones.</summary>
    void Show(SceneObject dust, RuntimeEvent change, float radius)
    {
        SharedWorldObjectGameplayFunctions.DustEfffect(dust, CubeMathFunctions.FineGrainedLocalPosToWorldPos(change.Position), radius);
        MeshAtOnce();
    }

    /// <summary>Makes all changes visible after this frame.</summary>
    protected void MeshAtOnce()
    {
        cubeModelPrototypeTerrain?.PrototypeCubeModel.MeshAtOnce();
        cubeModelFineGrainedTerrain?.PrototypeCubeModel.MeshAtOnce();
    }
}
