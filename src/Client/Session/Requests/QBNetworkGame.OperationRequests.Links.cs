/*
 * Sends requests for links between logic objects and for the events that drive them. New links are
 * validated against the client's world objects first, and removals need a link that the client's
 * world contains; what fails is logged and not sent. Volume events pass through SendTriggerBox,
 * which drops them unless the game is being played. Only AddLink reports back to its caller, and
 * nothing here changes the client's own set of links.
 */
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Logic: links, and what sets it off.
    public sealed partial class OperationRequests
    {
        /// <summary>False for a link that can't be.</summary>
        public bool AddLink(Link link)
        {
            // Checked before sending, and the severity that comes out decides how a rejection is
            // logged. Loops are the exception: they are logged as a warning whatever severity was
            // given.
            var status = ValidateLink(link.OutputWOID, link.InputWOID, networkGame.WorldObjectClientManager, out var severity);
            if (status != ValidateLinkStatus.Ok)
            {
                // Builders try loops all the time.
                Reject(status, status == ValidateLinkStatus.LoopDetected ? ReportSeverity.Warning : severity);
                return false;
            }
            Send(QBOperationCodes.AddLink, new() { { Param.LinkOutput, link.OutputWOID }, { Param.LinkInput, link.InputWOID } });
            // True means that the link passed the check and was handed to Send, not that the
            // server has added it.
            return true;
        }

        public void RemoveLink(int linkId)
        {
            if (networkGame.World.LinksContains(linkId))
                Send(QBOperationCodes.RemoveLink, new() { { Param.Link, linkId } });
            else
                Log.Warning("RemoveLink: Link not found");
        }

        /// <summary>
        /// Returns nothing, unlike AddLink, so a rejection shows only in the log. The severity is
        /// used as the validation gives it, without an exception for loops.
        /// </summary>
        public void AddObjectLink(ObjectLink link)
        {
            var status = ValidateObjectLink(link, networkGame.WorldObjectClientManager, out var severity);
            if (status == ValidateObjectLinkStatus.Ok)
                Send(QBOperationCodes.AddObjectLink, new() { { Param.LinkOutput, link.ObjectConnectorWOID }, { Param.LinkInput, link.ObjectWOID } });
            else
                Reject(status, severity);
        }

        public void RemoveObjectLink(int objectLinkId)
        {
            if (networkGame.World.ObjectLinksContains(objectLinkId))
                Send(QBOperationCodes.RemoveObjectLink, new() { { Param.Link, objectLinkId } });
            else
                Log.Warning("RemoveObjectLink: ObjectLink not found");
        }

        /// <summary>Lets everything that is linked with the object start afresh, on all clients.</summary>
        public void ResetLogicChunk(int id) => Send(QBOperationCodes.ResetLogicChunk, new() { { Param.Object, id } });

        /// <summary>Something of this player's has come into a volume.</summary>
        public void TriggerBoxEnter(int owner, int instigator) => SendTriggerBox(QBOperationCodes.TriggerBoxEnter, owner, instigator);

        public void TriggerBoxExit(int owner, int instigator) => SendTriggerBox(QBOperationCodes.TriggerBoxExit, owner, instigator);

        public void LogicActivateRequest(int id, bool activate) =>
            Send(QBOperationCodes.LogicActivateRequest, new() { { Param.Object, id }, { Param.IsActive, activate } });

        static void Reject(Enum status, ReportSeverity severity) =>
            Log.Write(severity == ReportSeverity.Error ? LogType.Error : LogType.Warning, $"Link invalid and rejected. Reason: {status}");

        /// <summary>
        /// Both ids share one key as an array, so their order matters: owner 40 and instigator 7
        /// are sent as [40, 7]. Outside the Playing state the event is dropped without a log entry
        /// and isn't sent later.
        /// </summary>
        void SendTriggerBox(QBOperationCodes code, int owner, int instigator)
        {
            if (QBGameControllerBase.JoinState == QBJoinState.Playing)
                Send(code, new() { { Param.Object, (int[])[owner, instigator] } });
        }
    }
}
