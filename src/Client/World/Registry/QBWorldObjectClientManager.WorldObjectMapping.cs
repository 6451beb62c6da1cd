/*
 * Keeps indexes beside the registry's own dictionary, so that objects can be found by kind, class
 * or scene object without a search. They hold ids and kinds, and the manager turns an id into its
 * object through worldObjects. AddToWorldObjects calls Add once an object is registered, and
 * DeleteWO calls Remove while it still is.
 */
namespace Pavuro.Client.World;

public abstract partial class QBWorldObjectClientManager
{
    /// <summary>The ids of the registered objects by kind, class and scene object.</summary>
    private protected sealed class WorldObjectMapping
    {
        [OutlivesSessions("Stays empty.")]
        static readonly HashSet<int> none = [];

        readonly Dictionary<WorldObjectType, HashSet<int>> worldObjectTypeSets = [];
        readonly Dictionary<int, int> sceneObjectIdToWorldObjectIdMap = [];

        /// <summary>The class of the first object of each kind. Later objects of that kind may have another class.</summary>
        readonly Dictionary<Type, WorldObjectType> typeWorldObjectTypeMap = [];

        /// <summary>
        /// Returns the live set, not a copy, so callers must only read it. Without objects of the
        /// kind it is the shared empty set, which doesn't fill when one is added later.
        /// </summary>
        public HashSet<int> GetIds(WorldObjectType type) => worldObjectTypeSets.GetValueOrDefault(type, none);

        public WorldObjectType? GetType(Type type) => typeWorldObjectTypeMap.TryGetValue(type, out var found) ? found : null;

        public int? GetWorldObjectId(int sceneObjectId) =>
            sceneObjectIdToWorldObjectIdMap.TryGetValue(sceneObjectId, out int id) ? id : null;

        public void Add(QBWorldObjectClient wo)
        {
            if (!worldObjectTypeSets.TryGetValue(wo.WorldObjectType, out var ids))
            {
                worldObjectTypeSets.Add(wo.WorldObjectType, ids = []);
                // Reached only when a kind gets its first object. A class that is already mapped
                // keeps its earlier kind.
                typeWorldObjectTypeMap.TryAdd(wo.GetType(), wo.WorldObjectType);
            }
            ids.Add(wo.Id);
            sceneObjectIdToWorldObjectIdMap.Add(wo.SceneObjectID, wo.Id);
        }

        public void Remove(QBWorldObjectClient wo)
        {
            var ids = worldObjectTypeSets[wo.WorldObjectType];
            ids.Remove(wo.Id);
            if (ids.Count == 0)
            {
                worldObjectTypeSets.Remove(wo.WorldObjectType);
                // Dictionary permits Remove during enumeration, so the loop needs no copy of the
                // entries.
                foreach (var (type, kind) in typeWorldObjectTypeMap)
                    if (kind == wo.WorldObjectType)
                        typeWorldObjectTypeMap.Remove(type);
            }
            sceneObjectIdToWorldObjectIdMap.Remove(wo.SceneObjectID);
        }
    }
}
