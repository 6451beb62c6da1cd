using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>The line from a thing to the model that it works on.</summary>
public sealed class ObjectLinkObjectScript : LinkObjectBase
{
    /// <inheritdoc cref="LinkObjectScript.EndsOf"/>
    internal static (Vector3 Start, Vector3 End)? EndsOf(ObjectLink link) =>
        Find(link.ObjectConnectorWOID) is { } connector && Find(link.ObjectWOID) is { } target
            ? (connector.GetObjectConnectorPos(), target is QBCubeModelBase model ? model.GetWorldBounds().Center : SharedCubeFunctions.GetWorldCenter(target.Transform)) : null;
}
