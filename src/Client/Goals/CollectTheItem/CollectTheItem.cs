using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>An item that players carry to a target. The delivery outputs a signal there.</summary>
[Kind(WorldObjectType.CollectTheItem)]
public sealed class CollectTheItem(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    public CollectTheItemDropOff? DropOff => GetChild("CollectTheItemDropOff") as CollectTheItemDropOff;

    public CollectTheItemCollectable? Collectable => GetChild("CollectTheItemCollectable") as CollectTheItemCollectable;

    public override void Initialize()
    {
        base.Initialize();
        DrawLine();
        DropOff?.PositionChanged += (_, _) => DrawLine();
        Collectable?.PositionChanged += (_, _) => DrawLine();
    }

    /// <summary>Shows builders which item and target belong together.</summary>
    void DrawLine()
    {
        if (Component is CollectTheItemLineObject { LineRenderer: var line } && DropOff is { } dropOff && Collectable is { } collectable)
            line.Points = [dropOff.WorldPosition, collectable.WorldPosition];
    }
}

/// <summary>The item to carry. One original is in the world, and a copy wherever a carrier has dropped it.</summary>
[Kind(WorldObjectType.CollectTheItemCollectable)]
public sealed class CollectTheItemCollectable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    public CollectTheItemCollectableInstance? Original => GetChild("CollectableInstance") as CollectTheItemCollectableInstance;

    public CollectTheItemDropOff? DropOff => (Group as CollectTheItem)?.DropOff;

    /// <summary>Starts editing the cubes. The item doesn't rotate meanwhile.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (Original is not { EditableModel: { } cubes } original)
            return false;
        original.SetRotationEnabled(false);
        editor.EnterGroup(original);
        return cubes.OnEnterObject(editor);
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        Original?.SetRotationEnabled(true);
        return Original?.EditableModel?.OnExitObject(editor) ?? false;
    }

    /// <summary>Deletes the whole group, because the item and its target depend on each other.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group?.Delete(registry, ref errorText) == true;
}

/// <summary>Shows builders where to deliver an item.</summary>
public sealed class CollectTheItemLineObject : ObjectTemplate
{
    public required LineRenderer LineRenderer { get; set; }
}
