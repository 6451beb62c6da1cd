using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Brings the server's events to those who handle them, and keeps them back while the world is being built.</summary>
    sealed class EventHandling
    {
        readonly Action<ParameterTable>?[] handlers = new Action<ParameterTable>?[256];
        readonly Queue<EventData> cachedEvents = [];

        /// <summary>True keeps events back, in their order, until <see cref="UncacheEventsFromJoin"/>.</summary>
        public bool CacheEvents { private get; set; }

        /// <summary>Each code has one handler; what it throws costs this event only.</summary>
        public void On(QBEventCodes code, Action<ParameterTable> handler) => handlers[(byte)code] = handler;

        public void OnEvent(EventData eventData)
        {
            if (CacheEvents)
            {
                cachedEvents.Enqueue(eventData);
                return;
            }
            if (QBGameControllerBase.JoinState != QBJoinState.Playing)
                JoinUIUpdater.UpdateJoinStateForUI((QBEventCodes)eventData.Code);
            try
            {
                if (handlers[eventData.Code] is { } handler)
                    handler(eventData.Parameters);
                else
                    Log.Error($"Unknown event: {(QBEventCodes)eventData.Code}");
            }
            catch (Exception exception)
            {
                Log.Write(LogType.Exception, $"EventFailed Code: {(QBEventCodes)eventData.Code}", exception.ToString());
            }
        }

        public void UncacheEventsFromJoin()
        {
            CacheEvents = false;
            while (!CacheEvents && cachedEvents.TryDequeue(out var eventData))
                OnEvent(eventData);
        }

        public void SubscribeToEvent(QBEventCodes code, Action<EventData> callback)
        {
        }

        public void UnSubscribeToEvent(QBEventCodes code, Action<EventData> callback)
        {
        }
    }
}
