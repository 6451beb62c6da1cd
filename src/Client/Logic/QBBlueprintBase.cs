namespace Pavuro.Client.Logic;

/// <summary>A group whose members play parts that it knows by name, such as the platform and the nodes of its way.</summary>
public abstract class QBBlueprintBase : QBGroup
{
    const string dataKey = "BlueprintData", childrenKey = "ChildrenMap";

    /// <inheritdoc/>
    protected QBBlueprintBase(WorldObjectTable data, SceneObject templateObject, WorldObjectMap worldObjects) : base(data, templateObject, worldObjects)
    {
    }

    /// <inheritdoc/>
    protected QBBlueprintBase(WorldObjectTable data, ObjectTemplate objectTemplate, WorldObjectMap worldObjects) : base(data, objectTemplate, worldObjects)
    {
    }

    /// <inheritdoc/>
    protected QBBlueprintBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
    }

    /// <summary>From each part's name to the id of the member that plays it.</summary>
    DataDictionary? ChildIdMap => (Data?.GetValueOrDefault(dataKey) as DataDictionary)?.GetValueOrDefault(childrenKey) as DataDictionary;

    /// <summary>The copy's parts are played by its own members.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = (QBBlueprintBase)base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        if (copy.ChildIdMap is { } parts)
            foreach (string part in parts.Keys.ToArray())
                if (parts[part] is int original && cloneBookkeeping.WorldObjectIdsMaps.TryGetValue(original, out int id))
                    parts[part] = id;
        return copy;
    }
}
