using System.Diagnostics.Tracing;
using System.Reflection;

namespace Pavuro.Late;

/// <summary>Hears from the runtime of each method that it compiles for the first time.</summary>
sealed class LateMethods : EventListener
{
    const EventKeywords Compiling = (EventKeywords)0x10;

    /// <summary>Milliseconds after which the runtime has told everything.</summary>
    const int Delay = 500;

    // MethodFlags of the event. Above them stands how thoroughly it was compiled.
    const uint IsDynamic = 1, IsCompiledNow = 8;
    const int Thoroughness = 7;

    /// <summary>Methods that ran before and are worth more work now. They were compiled ahead, or noted already.</summary>
    static readonly uint[] again = [4, 5, 7];

    readonly HashSet<nint> handles = [];

    /// <summary>What has come together. Nothing is heard from then on.</summary>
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

    /// <summary>The public way needs to know the type, with what a generic one was made of. The runtime knows it.</summary>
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
