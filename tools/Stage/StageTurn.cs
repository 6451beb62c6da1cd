using System.Text.Json;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Stage;

/// <summary>
/// A script to play. Clients that have already played one receive the next on standard input: they join in a fraction of the time that a
/// new client needs, and with the same initial state.
/// </summary>
/// <param name="Out">Output folder for images.</param>
/// <param name="Since">Start of the run. Files that were saved earlier don't belong to it.</param>
sealed record StageTurn(string Script, string Out, string ServerFolder, DateTime Since)
{
    /// <summary>Printed by a client on its own line when a script has ended and it is ready for another one.</summary>
    internal const string Ready = "\u0004";

    /// <summary>Waits for the next script. Returns null if there are no more.</summary>
    internal static StageTurn? Next()
    {
        Forget();
        Console.Error.WriteLine(Ready);
        Console.WriteLine(Ready);
        return Console.ReadLine() is { } line ? JsonSerializer.Deserialize<StageTurn>(line) : null;
    }

    internal void Write(TextWriter client)
    {
        client.WriteLine(JsonSerializer.Serialize(this));
        client.Flush();
    }

    // Resets state that a process keeps between sessions.
    static void Forget()
    {
        SessionState.End();
        StageSteps.Hands.LetGo();
        QBNetworkGame.Detour = null;
        QBGameControllerBase.DisconnectMessage = null;
        TogglePreviewState.FreeTryWithoutAdAvailable = true;
    }
}
