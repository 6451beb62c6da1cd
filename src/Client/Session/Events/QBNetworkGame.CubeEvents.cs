/*
 * Connects the server's cube events with the material repository, the world inventory and the
 * runtime event manager. RegisterCubeEvents is the only method; its handlers read ids and bytes
 * from the parameter table and pass them on, keeping nothing here. It also handles the response to
 * a request for a unique prototype.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Session;

/// <summary>What the server says about cubes: their materials, what others build, and what happens to the terrain.</summary>
public sealed partial class QBNetworkGame
{
    void RegisterCubeEvents()
    {
        eventHandling.On(QBEventCodes.RequestMaterials, data =>
        {
            // Nobody chooses materials while playing.
            var pictures = QBGameControllerBase.GameMode == QBGameMode.Play ? null : TemplatePool.Instance.MaterialButtonTextureGenerator.Object.Copy();
            MaterialRepository.AddMaterials(data.Get<ParameterTable>(Param.Materials), pictures?.Get<MaterialButtonTextureGenerator>());
            // The copied template serves only AddMaterials and would otherwise stay behind after
            // each event.
            pictures?.Destroy();
            QBGameControllerBase.RegisterOverrideMaterials();
        });
        eventHandling.On(QBEventCodes.UpdatePrototype, data =>
            World.WorldInventory.OnUpdatePrototypeEvent(data.Get<int>(Param.Prototype), data.Get<byte[]>(Param.CubeDeltas)));
        // No model changes its scale.
        eventHandling.On(QBEventCodes.UpdatePrototypeScale, _ => { });
        eventHandling.On(QBEventCodes.UnregisterPrototype, data => World.WorldInventory.RemovePrototype(data.Get<int>(Param.Prototype)));
        eventHandling.On(QBEventCodes.WoUniquePrototype, data =>
            World.WorldInventory.OnReplaceWoPrototype(data.Get<int>(Param.Object), data.Get<int>(Param.Prototype)));
        operationResponseHandling.On(QBOperationCodes.RequestWoUniquePrototype, response =>
        {
            // Success needs no work here; only a refused request has to be withdrawn from the
            // inventory's pending ones.
            if (response.ReturnCode == 0)
                return;
            Log.Warning("OnRequestWoUniquePrototypeFailed");
            World.WorldInventory.UnpendRuntimePrototype(response.Parameters.Get<int>(Param.Object));
        });
        // Without a RuntimeEventManager the event is dropped, and its payload isn't even decoded,
        // because ?. skips the arguments too.
        eventHandling.On(QBEventCodes.RuntimeEvent, data => World.RuntimeEventManager?.HandleRuntimeEvent(RuntimeEvent.Create(data.Get<byte[]>(Param.Payload))));
        eventHandling.On(QBEventCodes.ResetTerrainEvent, _ => World.RuntimeEventManager?.ResetTerrain());
    }
}
