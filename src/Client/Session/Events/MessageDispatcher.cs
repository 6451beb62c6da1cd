using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>
/// Passes the server's messages to their handlers, and queues events while the world is being built. Each message has one handler. If the
/// handler throws, only this message is lost.
/// </summary>
public sealed class MessageDispatcher
{
    delegate void Handler(MessageBody parameters);

    readonly Handler?[] events = new Handler?[256];
    readonly Action<short, byte[]>?[] answers = new Action<short, byte[]>?[256];

    /// <summary>
    /// For each operation, the handlers of requests without a response; null for requests that need none. Responses don't say which request
    /// they belong to, but arrive in the same order.
    /// </summary>
    readonly Queue<Action<Answer>?>?[] awaited = new Queue<Action<Answer>?>?[256];

    readonly Dictionary<Type, Delegate?> openEvents = [];
    readonly Queue<(byte Code, byte[] Parameters)> cachedEvents = [];
    readonly GameDataQueryManager queries;

    internal MessageDispatcher() => queries = new(this);

    /// <summary>If true, events are queued in order until <see cref="UncacheEventsFromJoin"/>.</summary>
    internal bool CacheEvents { private get; set; }

    public void On<T>(Action<T> handler) where T : IEvent => Add<T, Handler>(events, parameters => handler(parameters.Read<T>()));

    /// <summary>Handles the response to an operation that only returns whether it succeeded.</summary>
    public void OnAnswer<T>(Action<Answer> handler) where T : IAnsweredOperation =>
        Add<T, Action<short, byte[]>>(answers, (returnCode, _) => handler(new(returnCode)));

    public void OnAnswer<T, TAnswer>(Action<Answer<TAnswer>> handler) where T : IOperation<TAnswer> where TAnswer : class =>
        Add<T, Action<short, byte[]>>(answers, (returnCode, parameters) => handler(new(returnCode, parameters)));

    /// <summary>Handles the complete response to a query.</summary>
    /// <param name="receiver">Receives the data and the actor who sent the query.</param>
    public void OnQuery(QueryType type, Action<BytePacker, int> receiver) => queries.On(type, receiver);

    /// <summary>Registers an event that no module handles. Screens subscribe to it while they need it.</summary>
    public void Open<T>() where T : IEvent
    {
        openEvents.Add(typeof(T), null);
        On<T>(message =>
        {
            if (openEvents[typeof(T)] is Action<T> callbacks)
                callbacks(message);
            else
                Log.Error("No subscribers to event data");
        });
    }

    /// <summary>
    /// Call this after each request of this type. The handler runs after that of <see cref="OnAnswer{T}"/>, if any, even if that one fails.
    /// </summary>
    internal void Await<T>(Action<Answer>? handler) where T : IAnsweredOperation =>
        (awaited[MessageCode<T>.Value] ??= new()).Enqueue(handler);

    internal void Subscribe<T>(Action<T> callback) => openEvents[typeof(T)] = openEvents.TryGetValue(typeof(T), out var others)
        ? Delegate.Combine(others, callback) : throw new ArgumentException("Event not handled by dynamic event callback manager");

    internal void Unsubscribe<T>(Action<T> callback)
    {
        if (openEvents.TryGetValue(typeof(T), out var all))
            openEvents[typeof(T)] = Delegate.Remove(all, callback);
    }

    internal void OnEvent(byte code, MessageBody parameters)
    {
        if (CacheEvents)
        {
            cachedEvents.Enqueue((code, parameters.ToArray()));
            return;
        }
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            JoinUIUpdater.UpdateJoinStateForUI((QBEventCodes)code);
        try
        {
            if (events[code] is { } handler)
                handler(parameters);
            else
                Log.Error($"Unknown event: {(QBEventCodes)code}");
        }
        catch (Exception exception)
        {
            Log.Write(LogType.Exception, $"EventFailed Code: {(QBEventCodes)code}", exception.ToString());
        }
    }

    internal void UncacheEventsFromJoin()
    {
        CacheEvents = false;
        while (!CacheEvents && cachedEvents.TryDequeue(out var message))
            OnEvent(message.Code, new(message.Parameters));
    }

    internal void OnOperationResponse(byte code, short returnCode, MessageBody parameters)
    {
        Action<Answer>? own = null;
        bool isAwaited = awaited[code]?.TryDequeue(out own) == true;
        try
        {
            try
            {
                if (answers[code] is { } handler)
                    handler(returnCode, parameters.ToArray());
                else if (!isAwaited)
                    Log.Warning($"Unhandled operation code {(QBOperationCodes)code}");
            }
            finally
            {
                own?.Invoke(new(returnCode));
            }
        }
        catch (Exception exception)
        {
            Log.Write(LogType.Exception, $"OperationResponse failed. OperationCode: {(QBOperationCodes)code}", exception.ToString());
        }
    }

    static void Add<T, THandler>(THandler?[] handlers, THandler handler) where THandler : Delegate
    {
        ref var place = ref handlers[MessageCode<T>.Value];
        place = place is null ? handler : throw new InvalidOperationException($"Two handlers for {typeof(T).Name}");
    }
}

/// <summary>The server's answer to an operation.</summary>
/// <param name="ReturnCode">0 means success; other values are failures defined by the operation.</param>
public record Answer(short ReturnCode)
{
    public const short Failed = -1, NotAuthorised = -2;

    public bool IsDone => ReturnCode == 0;
}

/// <summary>A response with values.</summary>
public sealed record Answer<T>(short ReturnCode, byte[] Parameters) : Answer(ReturnCode) where T : class
{
    /// <summary>Rejections may omit the values.</summary>
    public T Values => new MessageBody(Parameters).Read<T>();
}
