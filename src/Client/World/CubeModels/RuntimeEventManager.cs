using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// What happens to the terrain during play. Clients tell each other what broke it and each computes the ruins itself, so an event is a
/// few bytes however large the crater. In a world without terrain nothing happens.
/// </summary>
public class RuntimeEventManager(QBCubeModelPrototypeTerrain? cubeModelPrototypeTerrain,
    QBCubeModelFineGrainedTerrain? cubeModelFineGrainedTerrain)
{
    const float SmallestExplosionDust = 1.5f;

    readonly AccumulatedCubeDamages localAccumulatedCubeDamages = new();
    readonly TerrainDisputes disputes = new(PhysicalPropertiesOf);

    /// <summary>False while a world is restored: its craters are old.</summary>
    protected bool doEffects;

    static PhysicalProperties PhysicalPropertiesOf(byte material) =>
        QBGameControllerBase.Game.MaterialRepository.GetMaterialPhysicalProperties(material);

    /// <summary>An explosion of this client: everybody else hears of it if anything broke.</summary>
    public void SendRuntimeEvent(ExplosionEvent explosion)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null
            || !disputes.ApplyOwn(explosion, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain))
            return;
        Show(explosion);
        QBGameControllerBase.OperationRequests.SendRuntimeEventOperation(explosion);
    }

    /// <summary>An explosion that every client sets off by itself.</summary>
    public void ExecuteRuntimeEventLocal(ExplosionEvent explosion)
    {
        if (cubeModelPrototypeTerrain is not null && cubeModelFineGrainedTerrain is not null
            && RemoveCubes.Apply(explosion, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain, PhysicalPropertiesOf))
            Show(explosion);
    }

    /// <summary>A cube that this client adds or takes.</summary>
    public void SendRuntimeEvent(SingleCubeFineGrainedEvent change)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null)
            return;
        if (disputes.ApplyOwn(change, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain))
            Show(change);
        // What was no piece of the terrain had been put there by somebody.
        if (change.RuntimeEventType == RuntimeEventType.FineGrainedSingleCubeRemove && !cubeModelPrototypeTerrain.RemovedCubesContainsKey(
            CubeMathFunctions.FromLocalPosToLocalPos(change.Position, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain)))
            change.OverrideRuntimeType(RuntimeEventType.FineGrainedSingleCubeRemovedAddedFineGrainedCube);
        QBGameControllerBase.OperationRequests.SendRuntimeEventOperation(change);
    }

    /// <summary>
    /// A weapon of this player hits a cube, which breaks when its hits together are enough. False when nothing can break there.
    /// </summary>
    public bool SendRemoveOneFineGrainedCube(VoxelHit voxelHit, float damage)
    {
        // What is placed on the ground holds, whatever it is made of.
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

    /// <summary>The ground stands as it was built.</summary>
    public void ResetTerrain()
    {
        cubeModelFineGrainedTerrain?.Reset();
        cubeModelPrototypeTerrain?.Reset();
        // The small cubes are gone already: nobody is to look through the ground.
        MeshAtOnce();
        localAccumulatedCubeDamages.Clear();
        disputes.Clear();
    }

    /// <summary>The world goes.</summary>
    public void Destroy() => UpdateController.RemoveUpdateObject(localAccumulatedCubeDamages);

    /// <summary>An event of another player.</summary>
    protected void HandleForeignEvent(RuntimeEvent change)
    {
        if (cubeModelPrototypeTerrain is null || cubeModelFineGrainedTerrain is null)
            return;
        if (disputes.ApplyForeign(change, cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain, out var disputed))
            Show(change);
        foreach (var cell in disputed)
            SendRuntimeEvent(new SingleCubeFineGrainedEvent(cell));
    }

    void Show(RuntimeEvent change)
    {
        if (!doEffects)
            return;
        if (change is ExplosionEvent { ExplosionValuesStruct.Radius: var radius })
            Show(TemplatePool.Instance.ParticleCubeDust, change, MathF.Max(SmallestExplosionDust, radius));
        else
            Show(TemplatePool.Instance.ParticleCubeDustDestroyed, change, 1);
    }

    /// <summary>The large cubes give way to the small ones in the frame in which the dust rises.</summary>
    void Show(SceneObject dust, RuntimeEvent change, float radius)
    {
        SharedWorldObjectGameplayFunctions.DustEfffect(dust, CubeMathFunctions.FineGrainedLocalPosToWorldPos(change.Position), radius);
        MeshAtOnce();
    }

    /// <summary>All that has changed can be seen after this frame.</summary>
    protected void MeshAtOnce()
    {
        cubeModelPrototypeTerrain?.PrototypeCubeModel.MeshAtOnce();
        cubeModelFineGrainedTerrain?.PrototypeCubeModel.MeshAtOnce();
    }
}
