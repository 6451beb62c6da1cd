using Pavuro.Client.Session;

namespace Pavuro.Client.World;

public abstract partial class QBWorldObjectClient
{
    /// <summary>Creates a copy of <see cref="Template"/>, or an empty scene object if there is none.</summary>
    protected QBWorldObjectClient(WorldObjectTable data, WorldObjectMap worldObjects) : base(data)
    {
        // Errors in the record must show before the scene object is created.
        var group = GroupId == -1 ? null : FindGroup(worldObjects);
        if (!data.ContainsKey((byte)WorldObjectDataParameters.RuntimeData))
            RunTimeData = Kind.GetRuntimeVariables(this);

        var position = NumbersOr(LocalPosition, Vector3.Zero, "position");
        var rotation = LocalRotation;
        if (MathFunctions.QuaternionIsNan(rotation))
        {
            Log.Error("Nan rotation detected");
            rotation = Quaternion.Identity;
        }
        if (Template.OrNull() is not { } template)
        {
            SceneObject = SceneObject.Create(GetType().Name);
            Transform.SetPose(position, rotation);
        }
        else
        {
            SceneObject = template.Copy(position, rotation);
        }
        SceneObject.NameAfter(this);
        Component = SceneObject.Get<ObjectTemplate>();
        Collider = Component.OrNull()?.Collider.OrNull() ?? SceneObject.Get<Collider>();
        Transform.LocalScale = NumbersOr(LocalScale, Vector3.One, "scale");

        CreateConnectors();
        RuntimeDataVariables = new(this);
        if (group is not null)
        {
            Group = group;
            group.AddChild(this);
        }
        InteractionFlags = Kind.Interaction;
        if (Kind.EditableBy == EditAuthority.Builders
            && QBGameControllerBase.GameOrNull?.ItemBusinessLogic.CanAddItemToInventory(ItemId) == true)
            InteractionFlags |= InteractionFlags.CanAddToInventory;
    }

    /// <summary>
    /// By default the template of the class; settings may select another one. The constructor reads this when only the record is available.
    /// </summary>
    protected virtual SceneObject? Template => TemplatePool.Instance.OrNull()?.FindTemplate(GetType());

    QBGroup FindGroup(WorldObjectMap worldObjects) => worldObjects.GetValueOrDefault(GroupId) as QBGroup
        ?? throw new InvalidDataException($"{this}: group {GroupId} doesn't exist.");

    static Vector3 NumbersOr(Vector3 value, Vector3 fallback, string what)
    {
        if (!MathFunctions.VectorIsNan(value))
            return value;
        Log.Error($"Nan {what} detected");
        return fallback;
    }
}
