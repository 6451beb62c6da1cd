using System.Collections.Frozen;
using System.Reflection;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The operations that clients await an answer to. Many wait for it with a window that only the answer closes, so these are answered even
/// when no area handles them.
/// </summary>
static class Answered
{
    static readonly FrozenSet<byte> codes = typeof(IAnsweredOperation).Assembly.GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IAnsweredOperation)))
        .Select(type => type.GetCustomAttribute<OperationAttribute>()!.Code).ToFrozenSet();

    public static bool Contains(byte code) => codes.Contains(code);
}
