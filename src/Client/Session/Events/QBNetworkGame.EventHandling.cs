using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>Brings the server's events to those who handle them, and keeps them back while the world is being built.</summary>
    sealed class EventHandling
    {
        /// <summary>The one event that belongs to nobody here: whoever shows something for it subscribes.</summary>
        const QBEventCodes openEvent = QBEventCodes.XPRewardedAdReady;

        readonly Action<ParameterTable>?[] handlers = new Action<ParameterTable>?[256];
        readonly Queue<EventData> cachedEvents = [];
        Action<EventData>? openEventCallbacks;

        /// <summary>True keeps events back, in their order, until <see cref="UncacheEventsFromJoin"/>.</summary>
        public bool CacheEvents { private get; set; }

        /// <summary>Each code has one handler; what it throws costs this event only.</summary>
        public void On(QBEventCodes code, Action<ParameterTable> handler) =>
            handlers[(byte)code] = handlers[(byte)code] is null ? handler : throw new InvalidOperationException($"Two handlers for {code}");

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
                Handle(eventData);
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

        /// <summary>For screens that come and go. Subscribing twice means being called twice.</summary>
        public void SubscribeToEvent(QBEventCodes code, Action<EventData> callback)
        {
            if (code != openEvent)
                throw new ArgumentException("Event not handled by dynamic event callback manager");
            openEventCallbacks += callback;
        }

        public void UnSubscribeToEvent(QBEventCodes code, Action<EventData> callback)
        {
            if (code == openEvent)
                openEventCallbacks -= callback;
        }

        void Handle(EventData eventData)
        {
            if (handlers[eventData.Code] is { } handler)
                handler(eventData.Parameters);
            else if (eventData.Code != (byte)openEvent)
                Log.Error($"Unknown event: {(QBEventCodes)eventData.Code}");
            else if (openEventCallbacks is { } callbacks)
                callbacks(eventData);
            else
                Log.Error("No subscribers to event data");
        }
    }
}
