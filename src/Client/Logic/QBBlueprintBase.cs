namespace Pavuro.Client.Logic;

/// <summary>A group whose members play parts that it knows by name, such as the platform and the nodes of its way.</summary>
public abstract class QBBlueprintBase : QBGroup
{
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

    /// <summary>The copy's parts are played by its own members.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        Blueprints.Renumber(copy.Data, cloneBookkeeping.WorldObjectIdsMaps);
        return copy;
    }
}
