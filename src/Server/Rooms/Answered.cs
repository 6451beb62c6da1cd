using System.Collections.Frozen;
using System.Reflection;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Operations that expect a response. Many clients show a window until it arrives, so the server responds even if no module handles the
/// operation.
/// </summary>
static class Answered
{
    static readonly FrozenSet<byte> codes = typeof(IAnsweredOperation).Assembly.GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IAnsweredOperation)))
        .Select(type => type.GetCustomAttribute<OperationAttribute>()!.Code).ToFrozenSet();

    public static bool Contains(byte code) => codes.Contains(code);
}
