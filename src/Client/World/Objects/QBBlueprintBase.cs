namespace Pavuro.Client.World;

/// <summary>A group whose members play parts that it knows by name, such as the platform and the nodes of its way.</summary>
public abstract class QBBlueprintBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBGroup(data, worldObjects)
{
    /// <summary>From each part's name to the id of the member that plays it.</summary>
    protected DataDictionary ChildIds => Blueprints.Children(Data) ?? [];

    /// <summary>What the builder has set about the whole.</summary>
    protected DataDictionary BlueprintData => Blueprints.Settings(Data) ?? [];

    /// <summary>The member that plays a part; null when it isn't there.</summary>
    public QBWorldObjectClient? GetChild(string part)
    {
        if (ChildIds.GetValueOrDefault(part) is int id)
            return GetChild(id);
        Log.Error($"Child with name {part} not found in {this}");
        return null;
    }

    /// <summary>Builders change the cubes of a part only within the room that the entry of this kind gives it.</summary>
    protected void LimitCubes(string part, QBCubeModelInstance cubeModel)
    {
        var (min, max, fewest) = Array.Find(Kind.Parts, found => found.Name == part)!.Cubes!;
        cubeModel.ModelingConstraintBuilder = () => new ModelingBoxCountConstraint(cubeModel, min, max, fewest);
    }

    /// <summary>Lets builders change the cubes of a part, within the room that it has.</summary>
    protected EditableCubeModelWrapper MakeEditable(string part, QBCubeModelInstance cubeModel)
    {
        LimitCubes(part, cubeModel);
        return new(cubeModel);
    }

    /// <summary>Builders keep the whole thing in their inventory, if they may keep all its cube models; never a part.</summary>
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

    /// <summary>Counts what the members that play the same parts have in common.</summary>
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

    /// <summary>The copy's parts are played by its own members.</summary>
    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        Blueprints.Renumber(copy.Data, cloneBookkeeping.WorldObjectIdsMaps);
        return copy;
    }
}
