using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Client.Editor;

/// <summary>A connector from which a link is made: knows what can take the other end.</summary>
sealed class Plug(QBWorldObjectClient owner, SelectedConnector connector)
{
    internal QBWorldObjectClient Owner => owner;

    internal SelectedConnector Connector => connector;

    internal Vector3 Position => owner.GetConnectorPos(connector);

    /// <summary>By its kind alone: most things take no links at all.</summary>
    internal bool CouldTake(QBWorldObjectClient other) => connector switch
    {
        SelectedConnector.Output => other.HasInputConnector,
        SelectedConnector.Input => other.HasOutputConnector,
        _ => other != owner && owner.ValidateObjectLinkTarget(other),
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

    /// <summary>Where a link to it ends.</summary>
    internal Vector3 SocketOf(QBWorldObjectClient other) => connector switch
    {
        SelectedConnector.Output => other.GetInputConnectorPos(),
        SelectedConnector.Input => other.GetOutputConnectorPos(),
        _ => ObjectLinkObjectScript.EndAt(other),
    };

    /// <summary>Asks the server for the link.</summary>
    internal void LinkTo(QBWorldObjectClient other)
    {
        var requests = QBGameControllerBase.OperationRequests;
        if (connector == SelectedConnector.Object)
            requests.AddObjectLink(new() { ObjectConnectorWOID = owner.Id, ObjectWOID = other.Id });
        else
            requests.AddLink(connector == SelectedConnector.Output ? new(0, owner.Id, other.Id, false) : new(0, other.Id, owner.Id, false));
    }

    /// <summary>Draws the wire: to the pointer, or to what has taken it.</summary>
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

    /// <summary>Models are called what they are in the builder's inventory. Those that aren't there have no name.</summary>
    internal static string NameOf(QBWorldObjectClient wo) =>
        ObjectTexts.NameOf(wo.DocumentationType) is { Length: > 0 } name ? name
        : QBGameControllerBase.EditModeUI?.PlayerInventoryRepository?.FindItem(wo.ItemId) is { } item
            && item.ItemTypeID == (int)wo.WorldObjectType ? item.ShownName
        : TM._("Model");
}

/// <summary>Whether a link can lead to a thing.</summary>
enum LinkFit
{
    None,
    Fits,
    Linked,

    /// <summary>The signal would come back to where it started.</summary>
    Circle,
}
