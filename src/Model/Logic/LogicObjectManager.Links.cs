/*
 * Checks whether a link may be made, and returns a status together with a severity. ValidateLink
 * handles signal links, and ValidateObjectLink those between an object connector and its target.
 * Both test the IDs first, then look up the two objects, then test connectors and duplicates, and
 * return the first problem they find. Wrong IDs, missing connectors and loops are errors, while
 * deleted objects and existing links only count as information, as does Ok.
 */
namespace Pavuro.Model;

/// <summary>Validates links.</summary>
public sealed partial class LogicObjectManager
{
    public enum ReportSeverity
    {
        Info,
        Warning,
        Error,
    }

    public enum ValidateLinkStatus
    {
        LoopDetected,
        InputObjectIsNull,
        OutputObjectIsNull,
        BothInputAndOutputIsNull,
        LinkAlreadyExists,
        InputObjectDoesNotHaveConnector,
        OutputObjectDoesNotHaveConnector,
        InputObjectIdIsZeroOrLess,
        OutputObjectIdIsZeroOrLess,
        Ok,
    }

    public enum ValidateObjectLinkStatus
    {
        ObjectConnectorWOIDIsZeroOrLess,
        ObjectWOIDIsZeroOrLess,
        BothObjectConnectorAndObjectWOIsNull,
        /// <summary>
        /// The connector object was not found, but the target was. ObjectWO means the reverse.
        /// </summary>
        ObjectConnector,
        ObjectWO,
        ObjectConnectorHasNoObjectConnector,
        ObjectConnectorContainsLinkAlready,
        ObjectWOContainsLinkAlready,
        Ok,
    }

    /// <summary>Whether a link from one object's output to another one's input is allowed. Signals must not form a loop.</summary>
    public static ValidateLinkStatus ValidateLink(int outputWOID, int inputWOID, IWorldObjectManager worldObjects,
        out ReportSeverity severity)
    {
        severity = ReportSeverity.Error;
        if (inputWOID < 1)
            return ValidateLinkStatus.InputObjectIdIsZeroOrLess;
        if (outputWOID < 1)
            return ValidateLinkStatus.OutputObjectIdIsZeroOrLess;
        bool hasOutput = worldObjects.TryGetWorldObject(outputWOID, out var output);
        bool hasInput = worldObjects.TryGetWorldObject(inputWOID, out var input);
        if (!hasOutput || !hasInput)
        {
            // Another builder has already deleted the object.
            severity = ReportSeverity.Info;
            return hasOutput ? ValidateLinkStatus.InputObjectIsNull
                : hasInput ? ValidateLinkStatus.OutputObjectIsNull
                : ValidateLinkStatus.BothInputAndOutputIsNull;
        }
        if (!input!.HasInputConnector)
            return ValidateLinkStatus.InputObjectDoesNotHaveConnector;
        if (!output!.HasOutputConnector)
            return ValidateLinkStatus.OutputObjectDoesNotHaveConnector;
        // An existing link skips the search for loops and is reported as a duplicate instead.
        bool exists = output.OutputLinkRefs.Exists(link => link.InputWOID == inputWOID);
        // Searches forward from the receiving object: if A is linked to B and B to C, a link from
        // C to A is refused, because A reaches C. Linking an object to itself also counts as a
        // loop, since the search tests its first object too. Objects without a receiver skip the
        // search.
        if (!exists && input.InputSignalReceiver is { } from && output.InputSignalReceiver is { } to && from.Reaches(to))
            return ValidateLinkStatus.LoopDetected;
        severity = ReportSeverity.Info;
        return exists ? ValidateLinkStatus.LinkAlreadyExists : ValidateLinkStatus.Ok;
    }

    public static ValidateObjectLinkStatus ValidateObjectLink(ObjectLink link, IWorldObjectManager worldObjects,
        out ReportSeverity severity)
    {
        severity = ReportSeverity.Error;
        if (link.ObjectConnectorWOID < 1)
            return ValidateObjectLinkStatus.ObjectConnectorWOIDIsZeroOrLess;
        if (link.ObjectWOID < 1)
            return ValidateObjectLinkStatus.ObjectWOIDIsZeroOrLess;
        bool hasConnector = worldObjects.TryGetWorldObject(link.ObjectConnectorWOID, out var connector);
        bool hasTarget = worldObjects.TryGetWorldObject(link.ObjectWOID, out var target);
        // Needs both objects, so a deleted target is reported as missing even if the other object
        // has no connector.
        if (hasConnector && hasTarget && !connector!.HasObjectConnector)
            return ValidateObjectLinkStatus.ObjectConnectorHasNoObjectConnector;
        severity = ReportSeverity.Info;
        if (!hasConnector || !hasTarget)
            return hasConnector ? ValidateObjectLinkStatus.ObjectWO
                : hasTarget ? ValidateObjectLinkStatus.ObjectConnector
                : ValidateObjectLinkStatus.BothObjectConnectorAndObjectWOIsNull;
        // Either end may already hold the link. The connector is asked first, so its status is
        // returned if both do.
        return connector!.ContainObjectLink(link) ? ValidateObjectLinkStatus.ObjectConnectorContainsLinkAlready
            : target!.ContainObjectLink(link) ? ValidateObjectLinkStatus.ObjectWOContainsLinkAlready
            : ValidateObjectLinkStatus.Ok;
    }
}
