using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>
/// Brings what the server says to those who handle it, and keeps events back while the world is being built. Each message has one
/// handler; what it throws costs this message only.
/// </summary>
public sealed class ServerMessages
{
    delegate void Handler(MessageBody parameters);

    readonly Handler?[] events = new Handler?[256];
    readonly Action<short, byte[]>?[] answers = new Action<short, byte[]>?[256];
    readonly Dictionary<Type, Delegate?> openEvents = [];
    readonly Queue<(byte Code, byte[] Parameters)> cachedEvents = [];
    readonly GameDataQueryManager queries;

    internal ServerMessages() => queries = new(this);

    /// <summary>True keeps events back, in their order, until <see cref="UncacheEventsFromJoin"/>.</summary>
    internal bool CacheEvents { private get; set; }

    public void On<T>(Action<T> handler) where T : IEvent => Add<T, Handler>(events, parameters => handler(parameters.Read<T>()));

    /// <summary>The answer to an operation, of which only matters whether it was done.</summary>
    public void OnAnswer<T>(Action<Answer> handler) where T : IAnsweredOperation =>
        Add<T, Action<short, byte[]>>(answers, (returnCode, _) => handler(new(returnCode)));

    public void OnAnswer<T, TAnswer>(Action<Answer<TAnswer>> handler) where T : IOperation<TAnswer> where TAnswer : class =>
        Add<T, Action<short, byte[]>>(answers, (returnCode, parameters) => handler(new(returnCode, parameters)));

    /// <summary>What was asked for with a query has come whole.</summary>
    /// <param name="receiver">Gets the data and the actor who asked.</param>
    public void OnQuery(QueryType type, Action<BytePacker, int> receiver) => queries.On(type, receiver);

    /// <summary>An event that belongs to nobody: whoever shows something for it subscribes meanwhile.</summary>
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
        try
        {
            if (answers[code] is { } handler)
                handler(returnCode, parameters.ToArray());
            else
                Log.Warning($"Unhandled operation code {(QBOperationCodes)code}");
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
/// <param name="ReturnCode">0 means done; anything else is a failure that the operation defines.</param>
public record Answer(short ReturnCode)
{
    public const short Failed = -1, NotAuthorised = -2;

    public bool IsDone => ReturnCode == 0;
}

/// <summary>An answer that tells something.</summary>
public sealed record Answer<T>(short ReturnCode, byte[] Parameters) : Answer(ReturnCode) where T : class
{
    /// <summary>What it tells. A refusal may leave it out.</summary>
    public T Values => new MessageBody(Parameters).Read<T>();
}
