using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Something that is to be carried to a place. What that achieves is linked to the place.</summary>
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

    /// <summary>Builders see what belongs together.</summary>
    void DrawLine()
    {
        if (Component is CollectTheItemLineObject { LineRenderer: var line } && DropOff is { } dropOff && Collectable is { } collectable)
            line.Points = [dropOff.WorldPosition, collectable.WorldPosition];
    }
}

/// <summary>What is to be carried. One of it lies there, and there is a copy wherever a carrier has let go of it.</summary>
[Kind(WorldObjectType.CollectTheItemCollectable)]
public sealed class CollectTheItemCollectable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    public CollectTheItemCollectableInstance? Original => GetChild("CollectableInstance") as CollectTheItemCollectableInstance;

    public CollectTheItemDropOff? DropOff => (Group as CollectTheItem)?.DropOff;

    /// <summary>The builder works on its cubes. It stands still for that.</summary>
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

    /// <summary>They belong together.</summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        Group?.Delete(registry, ref errorText) == true;
}

/// <summary>Shows builders where an item is to be delivered.</summary>
public sealed class CollectTheItemLineObject : ObjectTemplate
{
    public required LineRenderer LineRenderer { get; set; }
}
