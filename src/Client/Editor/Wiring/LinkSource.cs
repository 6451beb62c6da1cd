using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Client.Editor;

/// <summary>A connector from which a link is being dragged. Determines the possible targets.</summary>
sealed class LinkSource(QBWorldObjectClient owner, SelectedConnector connector)
{
    internal QBWorldObjectClient Owner => owner;

    internal SelectedConnector Connector => connector;

    internal Vector3 Position => owner.GetConnectorPos(connector);

    /// <summary>A fast check of the object's kind, because most objects can't be linked at all.</summary>
    internal bool CouldTake(QBWorldObjectClient other) => connector switch
    {
        SelectedConnector.Output => other.HasInputConnector,
        SelectedConnector.Input => other.HasOutputConnector,
        // The actual body of an oculus, for example, isn't visible to builders, and is somewhere else.
        _ => other != owner && owner.ValidateObjectLinkTarget(other) && other.SceneObject.IsActive,
    };

    internal LinkFit Fit(QBWorldObjectClient other)
    {
        if (!CouldTake(other))
            return LinkFit.None;
        if (connector == SelectedConnector.Object)
            return owner.ObjectLinkRefs.Exists(link => link.ObjectWOID == other.Id) ? LinkFit.Linked : LinkFit.Fits;
        var (output, input) = connector == SelectedConnector.Output ? (owner, other) : (other, owner);
        return ValidateLink(output.Id, input.Id, QBGameControllerBase.WOCM, out _) switch
        {
            ValidateLinkStatus.Ok => LinkFit.Fits,
            ValidateLinkStatus.LinkAlreadyExists => LinkFit.Linked,
            ValidateLinkStatus.LoopDetected => LinkFit.Circle,
            _ => LinkFit.None,
        };
    }

    /// <summary>The position where a link to this object ends.</summary>
    internal Vector3 SocketOf(QBWorldObjectClient other) => connector switch
    {
        SelectedConnector.Output => other.GetInputConnectorPos(),
        SelectedConnector.Input => other.GetOutputConnectorPos(),
        _ => ObjectLinkObjectScript.EndAt(other),
    };

    /// <summary>Requests the link from the server.</summary>
    internal void LinkTo(QBWorldObjectClient other)
    {
        var requests = QBGameControllerBase.OperationRequests;
        if (connector == SelectedConnector.Object)
            requests.AddObjectLink(new() { ObjectConnectorWOID = owner.Id, ObjectWOID = other.Id });
        else
            requests.AddLink(connector == SelectedConnector.Output ? new(0, owner.Id, other.Id, false) : new(0, other.Id, owner.Id, false));
    }

    /// <summary>Draws the link to the pointer, or to a target.</summary>
    internal void ShowWire(QBWorldObjectClient? to)
    {
        var (lines, other) = (Cameras.MainCameraManager.Instance.LineDrawManager, to?.Id ?? 0);
        if (connector == SelectedConnector.Object)
            lines.SetTempObjectLink(new() { ObjectConnectorWOID = owner.Id, ObjectWOID = other });
        else
            lines.SetTempLink(connector == SelectedConnector.Output
                ? new() { OutputWOID = owner.Id, InputWOID = other } : new() { OutputWOID = other, InputWOID = owner.Id });
    }

    internal static void HideWire()
    {
        var lines = Cameras.MainCameraManager.Instance.LineDrawManager;
        lines.SetTempLink(null);
        lines.SetTempObjectLink(null);
    }

    /// <summary>Models have the name that they have in the builder's inventory, or a generic one.</summary>
    internal static string NameOf(QBWorldObjectClient wo) =>
        ObjectTexts.NameOf(wo.DocumentationType) is { Length: > 0 } name ? name
        : QBGameControllerBase.EditModeUI?.PlayerInventoryRepository?.FindItem(wo.ItemId) is { } item
            && item.ItemTypeID == (int)wo.WorldObjectType ? item.ShownName
        : TM._("Model");
}

/// <summary>Whether an object can be linked.</summary>
enum LinkFit
{
    None,
    Fits,
    Linked,

    /// <summary>The link would create a loop.</summary>
    Circle,
}
