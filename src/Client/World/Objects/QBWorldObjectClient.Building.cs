using Pavuro.Client.Session;

namespace Pavuro.Client.World;

public abstract partial class QBWorldObjectClient
{
    /// <summary>Shows a copy of a template.</summary>
    protected QBWorldObjectClient(WorldObjectTable data, SceneObject? templateObject, WorldObjectMap worldObjects)
        : this(data, worldObjects, templateObject, needsTemplate: true)
    {
    }

    /// <inheritdoc cref="QBWorldObjectClient(WorldObjectTable, SceneObject?, WorldObjectMap)"/>
    protected QBWorldObjectClient(WorldObjectTable data, ObjectTemplate? objectTemplate, WorldObjectMap worldObjects)
        : this(data, worldObjects, objectTemplate?.Object, needsTemplate: true)
    {
    }

    /// <summary>Stands in the scene as an empty object.</summary>
    protected QBWorldObjectClient(WorldObjectTable data, WorldObjectMap worldObjects)
        : this(data, worldObjects, null, needsTemplate: false)
    {
    }

    QBWorldObjectClient(WorldObjectTable data, WorldObjectMap worldObjects, SceneObject? template, bool needsTemplate) : base(data)
    {
        // Whatever is wrong with the record shows before anything stands in the scene.
        var group = GroupId == -1 ? null : FindGroup(worldObjects);
        if (!data.ContainsKey((byte)WorldObjectDataParameters.RuntimeData))
            RunTimeData = Kind.NewRuntimeData(this);
        if (template == null && needsTemplate)
            Log.Error($"{GetType().Name} has no template.");

        var position = NumbersOr(LocalPosition, Vector3.Zero, "position");
        var rotation = LocalRotation;
        if (MathFunctions.QuaternionIsNan(rotation))
        {
            Log.Error("Nan rotation detected");
            rotation = Quaternion.Identity;
        }
        string name = ToString();
        if (template == null)
        {
            SceneObject = SceneObject.Create(name);
            Transform.SetPose(position, rotation);
        }
        else
        {
            SceneObject = template!.Copy(position, rotation);
            SceneObject.Name = name;
        }
        Component = SceneObject.Get<ObjectTemplate>();
        Collider = Component?.Collider ?? SceneObject.Get<Collider>();
        Transform.LocalScale = NumbersOr(LocalScale, Vector3.One, "scale");

        CreateConnectors();
        RuntimeDataVariables = new(this);
        if (group is not null)
        {
            Group = group;
            group.AddChild(this);
        }
        InteractionFlags = Kind.Interaction;
        if (Kind.KeptBy == Keeper.Builders && QBGameControllerBase.Game?.ItemBusinessLogic.CanAddItemToInventory(ItemId) == true)
            InteractionFlags |= InteractionFlags.CanAddToInventory;
    }

    QBGroup FindGroup(WorldObjectMap worldObjects) => worldObjects.GetValueOrDefault(GroupId) as QBGroup
        ?? throw new InvalidDataException($"{this}: there is no such group.");

    static Vector3 NumbersOr(Vector3 value, Vector3 fallback, string what)
    {
        if (!MathFunctions.VectorIsNan(value))
            return value;
        Log.Error($"Nan {what} detected");
        return fallback;
    }
}
