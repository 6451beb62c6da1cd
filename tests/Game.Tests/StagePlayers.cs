using Pavuro.Stage;

namespace Pavuro.Game.Tests;

/// <summary>
/// The clients that all tests share. Each plays one script after the other, and has to end without errors after the last one.
/// </summary>
public sealed class StagePlayers : IDisposable
{
    internal static StageClients Clients { get; } = new();

    public void Dispose() => Clients.Dispose();
}
