namespace Pavuro.Client.World;

/// <summary>A group whose members have named roles, such as the platform and the nodes of its path.</summary>
public abstract class QBBlueprintBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBGroup(data, worldObjects)
{
    /// <summary>Maps the name of each part to the id of the member.</summary>
    protected DataDictionary ChildIds => Blueprints.Children(Data) ?? [];

    /// <summary>The settings of the whole object.</summary>
    protected DataDictionary BlueprintData => Blueprints.Settings(Data) ?? [];

    /// <summary>The member with the given part name; null if it doesn't exist.</summary>
    public QBWorldObjectClient? GetChild(string part)
    {
        if (ChildIds.GetValueOrDefault(part) is int id)
            return GetChild(id);
        Log.Error($"Child with name {part} not found in {this}");
        return null;
    }

    /// <summary>Limits changes to a part's cubes to the box that is defined for this kind.</summary>
    protected void LimitCubes(string part, QBCubeModelInstance cubeModel)
    {
        var (min, max, fewest) = Array.Find(Kind.Parts, found => found.Name == part)!.Cubes!;
        cubeModel.ModelingConstraintBuilder = () => new ModelingBoxCountConstraint(cubeModel, min, max, fewest);
    }

    /// <summary>Lets builders edit the cubes of a part, within its limits.</summary>
    protected EditableCubeModelWrapper MakeEditable(string part, QBCubeModelInstance cubeModel)
    {
        LimitCubes(part, cubeModel);
        return new(cubeModel);
    }

    /// <summary>
    /// Builders can add the whole object to their inventory if they may add all its cube models. Single parts can't be added.
    /// </summary>
    public override void Initialize()
    {
        base.Initialize();
        foreach (var child in Children)
        {
            if (child is QBCubeModelInstance && !child.HasInteractionFlag(InteractionFlags.CanAddToInventory))
                InteractionFlags &= ~InteractionFlags.CanAddToInventory;
            child.InteractionFlags &= ~InteractionFlags.CanAddToInventory;
        }
    }

    /// <summary>Compares the members with the same part names.</summary>
    public override void Compare(QBWorldObjectClient wo, bool visibleCubesOnly, ref int matchingCubeCount, ref int investigatedCubeCount)
    {
        if (wo is not QBBlueprintBase other)
        {
            Log.Error("Not a blue print");
            return;
        }
        foreach (string part in ChildIds.Keys)
            if (GetChild(part) is { } mine && other.ChildIds.ContainsKey(part) && other.GetChild(part) is { } its
                && mine.WorldObjectType == its.WorldObjectType)
                mine.Compare(its, visibleCubesOnly, ref matchingCubeCount, ref investigatedCubeCount);
    }

    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID)
    {
        if (wo is not QBBlueprintBase other || other.GetType() != GetType())
        {
            Log.Error($"Types does not match this {this} and other {wo}");
            return false;
        }
        foreach (string part in ChildIds.Keys)
        {
            if (other.GetChild(part) is not { } its)
            {
                Log.Error($"otherChild {part} is null");
                return false;
            }
            if (GetChild(part)?.CompareWithPavuroPackage(its, package, ref insertedByProfileID) != true)
                return false;
        }
        return true;
    }

    /// <summary>The part names of the copy must refer to its own members.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        Blueprints.Renumber(copy.Data, cloneBookkeeping.WorldObjectIdsMaps);
        return copy;
    }
}
