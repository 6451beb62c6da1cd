using System.Reflection;
using System.Runtime.CompilerServices;
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

public sealed partial class PavuroPackageClient
{
    /// <summary>The constructors of all classes with a <see cref="KindAttribute"/>.</summary>
    static readonly Dictionary<(WorldObjectType, BlueprintType, AvatarOwner), Constructor> constructors = (
        from type in typeof(PavuroPackageClient).Assembly.GetTypes()
        from kind in type.GetCustomAttributes<KindAttribute>()
        select (kind, constructor: new Constructor(type)))
        .ToDictionary(entry => (entry.kind.Type, entry.kind.Blueprint, entry.kind.Player), entry => entry.constructor);

    /// <summary>
    /// Creates a world object from its record. It joins its group, which must be in the given map, but isn't registered yet. Returns null
    /// for an unknown kind.
    /// </summary>
    public static QBWorldObjectClient? WorldObjectFactory(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var type = (WorldObjectType)data[(byte)WorldObjectDataParameters.WorldObjectType]!;
        var (blueprint, player) = (BlueprintType.None, AvatarOwner.Anybody);
        switch (type)
        {
            case WorldObjectType.PlayModeAvatar or WorldObjectType.BuildModeAvatar:
                player = GetPlayer(data);
                break;
            case WorldObjectType.SpawnPoint:
                Log.Error("Attempt to create abstract SpawnPoint. Is Server up-to-date? return ing blue spawn-point");
                type = WorldObjectType.SpawnPointBlue;
                break;
            case WorldObjectType.Blueprint:
                blueprint = GetBlueprintType((DataDictionary)data[(byte)WorldObjectDataParameters.Data]!);
                break;
        }
        if (constructors.TryGetValue((type, blueprint, player), out var constructor)
            || constructors.TryGetValue((type, blueprint, AvatarOwner.Anybody), out constructor))
            return constructor.Build(data, worldObjects, prototypes);
        Log.Error($"WOCM trying to create unknown {(type == WorldObjectType.Blueprint ? $"blueprint: {blueprint}" : $"type: {type}")}");
        return null;
    }

    /// <summary>Packages without owners contain no avatars except those that show classes.</summary>
    static AvatarOwner GetPlayer(WorldObjectTable data)
    {
        if (!data.TryGetValue((byte)WorldObjectDataParameters.OwnerActorNumber, out object? owner))
            return AvatarOwner.Nobody;
        return (int)owner! == QBGameControllerBase.LocalPlayerOrNull?.ActorNr ? AvatarOwner.ThisPlayer
            : (int)owner == -1 ? AvatarOwner.Nobody
            : AvatarOwner.Anybody;
    }

    static BlueprintType GetBlueprintType(DataDictionary data) =>
        (BlueprintType)data.GetDataValue<DataDictionary>("BlueprintData").GetDataValue<byte>(nameof(BlueprintData.ClientSideType));

    /// <summary>
    /// Takes the record and the objects built so far; cube models also take the prototypes. Calls the constructor through a pointer,
    /// because reflection would compile a stub for each class while the player waits for the world.
    /// </summary>
    sealed unsafe class Constructor
    {
        readonly Type type;
        readonly nint code;
        readonly bool takesPrototypes;

        public Constructor(Type type)
        {
            this.type = type;
            var constructor = type.GetConstructors().Single();
            code = constructor.MethodHandle.GetFunctionPointer();
            takesPrototypes = constructor.GetParameters().Length == 3;
        }

        public QBWorldObjectClient Build(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
        {
            object made = RuntimeHelpers.GetUninitializedObject(type);
            if (takesPrototypes)
                ((delegate*<object, WorldObjectTable, WorldObjectMap, PrototypeMap, void>)code)(made, data, worldObjects, prototypes);
            else
                ((delegate*<object, WorldObjectTable, WorldObjectMap, void>)code)(made, data, worldObjects);
            return (QBWorldObjectClient)made;
        }
    }
}
