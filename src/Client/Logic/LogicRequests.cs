using Pavuro.Client.Session;
using Pavuro.Client.World;
using static Pavuro.Model.LogicObjectManager;

namespace Pavuro.Client.Logic;

/// <summary>Requests to the game server about links and triggers.</summary>
public static class LogicRequests
{
    /// <summary>The ids in the message that is being written. Reused, because players enter and leave volumes all the time.</summary>
    [OutlivesSessions("Every message overwrites it.")]
    static readonly int[] visit = new int[2];

    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Returns false for an invalid link.</summary>
        public bool AddLink(Link link)
        {
            var status = ValidateLink(link.OutputWOID, link.InputWOID, requests.Game.WorldObjectClientManager, out var severity);
            if (status != ValidateLinkStatus.Ok)
            {
                // Builders often try to create loops, so that isn't an error.
                Reject(status, status == ValidateLinkStatus.LoopDetected ? ReportSeverity.Warning : severity);
                return false;
            }
            requests.Send(new AddLink(link.OutputWOID, link.InputWOID));
            return true;
        }

        public void RemoveLink(int linkId)
        {
            if (requests.Game.World.LinksContains(linkId))
                requests.Send(new RemoveLink(linkId));
            else
                Log.Warning("RemoveLink: Link not found");
        }

        public void AddObjectLink(ObjectLink link)
        {
            var status = ValidateObjectLink(link, requests.Game.WorldObjectClientManager, out var severity);
            if (status == ValidateObjectLinkStatus.Ok)
                requests.Send(new AddObjectLink(link.ObjectConnectorWOID, link.ObjectWOID));
            else
                Reject(status, severity);
        }

        public void RemoveObjectLink(int objectLinkId)
        {
            if (requests.Game.World.ObjectLinksContains(objectLinkId))
                requests.Send(new RemoveObjectLink(objectLinkId));
            else
                Log.Warning("RemoveObjectLink: ObjectLink not found");
        }

        /// <summary>Resets everything that is linked to the object, on all clients.</summary>
        public void ResetLogicChunk(int id) => requests.Send(new ResetLogicChunk(id));

        /// <summary>An object of the local player has entered a volume.</summary>
        public void TriggerBoxEnter(int owner, int instigator)
        {
            if (QBGameControllerBase.JoinState != QBJoinState.Playing)
                return;
            requests.ReportPlace(instigator);
            requests.Send(new EnterTriggerBox(Visit(owner, instigator)));
        }

        public void TriggerBoxExit(int owner, int instigator)
        {
            if (QBGameControllerBase.JoinState == QBJoinState.Playing)
                requests.Send(new ExitTriggerBox(Visit(owner, instigator)));
        }

        /// <param name="user">The avatar that uses the object directly; null for a hit from a distance.</param>
        public void LogicActivateRequest(int id, bool activate, int? user = null)
        {
            if (user is { } own)
                requests.ReportPlace(own);
            requests.Send(new LogicActivateRequest(id, activate));
        }
    }

    static int[] Visit(int volume, int visitor)
    {
        (visit[0], visit[1]) = (volume, visitor);
        return visit;
    }

    static void Reject(Enum status, ReportSeverity severity) =>
        Log.Write(severity == ReportSeverity.Error ? LogType.Error : LogType.Warning, $"Link invalid and rejected. Reason: {status}");
}
