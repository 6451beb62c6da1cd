/*
 * Builds the parameter dictionary from which tests construct a world object directly or add one to
 * a running game. Values left out are filled in from the object kind, so a test names just those
 * it is about.
 */
using System.Numerics;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

/// <summary>Creates records of world objects, as the server sends them. By default they are new objects.</summary>
static class Records
{
    /// <summary>
    /// Static and mutable, so an entry added by one test would be seen by the others.
    /// </summary>
    public static readonly Dictionary<int, QBWorldObjectClient> Nobody = [];

    /// <summary>
    /// Null data is replaced by the kind's own defaults, so pass an empty dictionary for an object
    /// without values.
    /// </summary>
    public static Dictionary<byte, object?> Of(int id, int group = -1, WorldObjectType type = WorldObjectType.Group,
        Vector3 position = default, DataDictionary? data = null,
        DataDictionary? runtimeData = null) => new()
    {
        [(byte)WorldObjectDataParameters.Id] = id, [(byte)WorldObjectDataParameters.GroudId] = group,
        [(byte)WorldObjectDataParameters.ItemId] = 0,
        [(byte)WorldObjectDataParameters.WorldObjectType] = type, [(byte)WorldObjectDataParameters.Position] = position,
        [(byte)WorldObjectDataParameters.Rotation] = Quaternion.Identity, [(byte)WorldObjectDataParameters.Scale] = Vector3.One,
        [(byte)WorldObjectDataParameters.Data] = data ?? ObjectKinds.Of(type).NewData(),
        [(byte)WorldObjectDataParameters.RuntimeData] = runtimeData ?? ObjectKinds.Of(type).GetRuntimeVariables(),
    };
}
