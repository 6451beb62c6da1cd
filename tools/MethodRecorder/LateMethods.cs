using System.Diagnostics.Tracing;
using System.Reflection;

namespace Pavuro.MethodRecorder;

/// <summary>Receives an event from the runtime for each method that it compiles for the first time.</summary>
sealed class LateMethods : EventListener
{
    const EventKeywords Compiling = (EventKeywords)0x10;

    /// <summary>Milliseconds after which the runtime has delivered all events.</summary>
    const int Delay = 500;

    /// <summary>MethodFlags of the event. The bits above them contain the optimization tier.</summary>
    const uint IsDynamic = 1, IsCompiledNow = 8;
    const int Thoroughness = 7;

    /// <summary>
    /// Tiers for recompiling methods that have already run. These methods were compiled ahead, or are already in the list.
    /// </summary>
    static readonly uint[] again = [4, 5, 7];

    readonly HashSet<nint> handles = [];

    /// <summary>Returns all collected methods, and stops listening.</summary>
    internal IEnumerable<MethodBase> Take()
    {
        Thread.Sleep(Delay);
        Dispose();
        lock (handles)
            return [.. handles.Select(Find)];
    }

    protected override void OnEventSourceCreated(EventSource eventSource)
    {
        if (eventSource.Name == "Microsoft-Windows-DotNETRuntime")
            EnableEvents(eventSource, EventLevel.Verbose, Compiling);
    }

    protected override void OnEventWritten(EventWrittenEventArgs eventData)
    {
        if (eventData.EventName?.StartsWith("MethodLoadVerbose", StringComparison.Ordinal) != true)
            return;
        var values = eventData.Payload!;
        uint flags = (uint)values[5]!;
        if ((flags & IsDynamic) == 0 && (flags & IsCompiledNow) != 0 && !again.Contains(flags >> Thoroughness & 7))
            lock (handles)
                handles.Add((nint)(ulong)values[0]!);
    }

    /// <summary>
    /// Uses the runtime's internal functions, because the public ones also need the declaring type, including its type arguments.
    /// </summary>
    static MethodBase Find(nint handle)
    {
        const BindingFlags Hidden = BindingFlags.Static | BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;
        var core = typeof(object).Assembly;
        var kind = core.GetType("System.RuntimeMethodHandleInternal")!;
        object method = kind.GetConstructors(Hidden).Single().Invoke([handle]);
        object type = typeof(RuntimeMethodHandle).GetMethod("GetDeclaringType", Hidden, [kind])!.Invoke(null, [method])!;
        return (MethodBase)core.GetType("System.RuntimeType")!.GetMethod("GetMethodBase", Hidden, [type.GetType(), kind])!
            .Invoke(null, [type, method])!;
    }
}
